/*
 * Checks how a work resource deals with overlapping requests and failures, and how the work API
 * builds its paths. The tests answer or reject the promises by hand and wait for settled before
 * they read the state, since load sets it only after an await.
 */
import { createWorkApi } from "./work-api";
import { createWorkResource } from "./work-resource";

import { ApiError } from "@/shell/api/api-client";
import { apiAnswering } from "@/shell/api/fake-api";

const settled = async () => {
  for (let turn = 0; turn < 5; turn += 1) await Promise.resolve();
};

test("a reload gives up what is under way, and its late answer", async () => {
  const asked: { signal: AbortSignal; answer: (value: string) => void }[] = [];
  const resource = createWorkResource<string>(
    (signal) => new Promise((answer) => asked.push({ signal, answer })),
    "Не вышло",
  );
  resource.reload();
  resource.reload();
  expect(asked.map(({ signal }) => signal.aborted)).toEqual([true, false]);
  // The answers come in reverse order. The old one arrives last and must not replace "new",
  // because its signal was aborted by the second reload.
  asked[1]?.answer("new");
  asked[0]?.answer("old");
  await settled();
  expect(resource.get()).toEqual({ data: "new", error: null });
  resource.reload();
  expect(resource.get()).toEqual({ data: null, error: null });
  // Stopping only aborts and leaves the state alone; it is empty here because the reload before it
  // cleared it.
  resource.stop();
  asked[2]?.answer("late");
  await settled();
  expect(resource.get()).toEqual({ data: null, error: null });
});

test.each([
  [new TypeError("Failed to fetch"), "Нет соединения с сервером. Проверьте интернет."],
  [new ApiError(403, "Доска закрыта", null), "Доска закрыта"],
])("%s is told as %s", async (error, text) => {
  jest.spyOn(console, "warn").mockImplementation();
  const resource = createWorkResource(() => Promise.reject(error), "Не вышло");
  resource.reload();
  await settled();
  expect(resource.get()).toEqual({ data: null, error: text });
});

test("an id from a link addresses nothing but its own board", async () => {
  const api = apiAnswering({ name: "Сад", role: "Участник", columns: [] });
  const request = jest.spyOn(api, "request");
  const work = createWorkApi(api);
  await work.board("a/b?c");
  expect(request.mock.calls[0]?.[0]).toBe("/work/boards/a%2Fb%3Fc");
  // Percent-encoding leaves dots as they are, so ".." has to be refused outright. The count of one
  // call shows that both bad ids fail before anything is requested.
  await expect(work.board("..")).rejects.toThrow();
  await expect(work.space("")).rejects.toThrow();
  expect(request).toHaveBeenCalledTimes(1);
});
