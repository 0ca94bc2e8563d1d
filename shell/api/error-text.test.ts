/*
 * Checks which sentence screenErrorText gives for each kind of failure, and that just the failures
 * of the network and the server reach the log. Each row holds the error, the text expected and
 * whether a warning is due.
 */
import { ApiError } from "./api-client";
import { NETWORK_ERROR_TEXT, screenErrorText } from "./error-text";

import { AuthRequestError } from "@/shell/session/auth-api";

const named = (name: string) => Object.assign(new Error("x"), { name });
const api = (status: number, message = "своё") => new ApiError(status, message, undefined);

test.each([
  [api(0), NETWORK_ERROR_TEXT, true],
  [api(503), "Сервер временно недоступен. Попробуйте позже.", true],
  [api(401), "Сессия закончилась. Войдите снова.", false],
  [api(429), "Слишком много запросов. Подождите минуту и повторите.", false],
  [api(404), "своё", false],
  [api(404, ""), "запас", false],
  [named("AbortError"), NETWORK_ERROR_TEXT, true],
  [new TypeError("Network request failed"), NETWORK_ERROR_TEXT, true],
  [new Error("read timed out"), NETWORK_ERROR_TEXT, true],
  [new Error("javax.net.SSLException"), NETWORK_ERROR_TEXT, true],
  [new Error("Connection reset by peer"), NETWORK_ERROR_TEXT, true],
  [
    new AuthRequestError(0, "Нет связи с сервером. Проверьте интернет."),
    "Нет связи с сервером. Проверьте интернет.",
    false,
  ],
  [new TypeError("x is undefined"), "x is undefined", false],
  [new Error(" "), "запас", false],
  ["failed to fetch", "запас", false],
])("%p reads as %p", (error, text, logged) => {
  const warn = jest.spyOn(console, "warn").mockImplementation(() => undefined);
  expect(screenErrorText("app/login", error, "запас")).toBe(text);
  // The log keeps the error's own words even where the member reads others: the 503 row warns with
  // "ApiError: своё". The bare string is no Error, so it gets the fallback and no warning despite
  // its wording.
  expect(warn.mock.calls).toEqual(
    logged && error instanceof Error ? [["[app/login]", `${error.name}: ${error.message}`]] : [],
  );
  // The next row spies anew and must not find this row's calls.
  warn.mockRestore();
});
