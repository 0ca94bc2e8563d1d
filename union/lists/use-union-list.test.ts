import { act, renderHook } from "@testing-library/react-native";

import { tellOfCandidate } from "../candidate-news";
import { useUnionList } from "./use-union-list";

import { ApiError } from "@/shell/api/api-client";

let mockFocused: boolean;
jest.mock("expo-router", () => ({ useIsFocused: () => mockFocused }));
jest.mock("@/shell/connectivity/use-connectivity", () => ({ useReloadWhenOnline: jest.fn() }));

const mockShowAlert = jest.fn();
jest.mock("@/shell/alert", () => ({ showAlert: (alert: unknown) => mockShowAlert(alert) }));

type Load = { resolve: (names: string[]) => void; reject: (error: Error) => void };

/** A list of names whose loads the test answers, each by its number. */
function openList() {
  const loads: Load[] = [];
  const fetch = () => new Promise<string[]>((resolve, reject) => loads.push({ resolve, reject }));
  const screen = renderHook(() =>
    useUnionList<string[], string>(fetch, "Не вышло.", (names, { userId }) =>
      names.includes(userId) ? names.filter((name) => name !== userId) : names,
    ),
  );
  return {
    ...screen,
    loads,
    answer: (number: number, names: string[]) => act(async () => loads[number]?.resolve(names)),
    fail: (number: number) => act(async () => loads[number]?.reject(new Error("offline"))),
    focus(focused: boolean) {
      mockFocused = focused;
      screen.rerender(undefined);
    },
    drop(name: string, send = async () => {}) {
      const outcome = (names: string[]) => names.filter((other) => other !== name);
      return act(async () =>
        screen.result.current.change({ userId: name, running: name, send, failure: "Не вышло.", outcome }),
      );
    },
  };
}

const pass = (ms: number) => act(() => jest.advanceTimersByTimeAsync(ms));

beforeEach(() => {
  jest.useFakeTimers();
  mockFocused = true;
});
afterEach(() => jest.useRealTimers());

test("loads whenever it comes to the front, and an overtaken answer changes nothing", async () => {
  const { result, loads, answer, focus } = openList();
  focus(false);
  focus(true);
  expect(loads).toHaveLength(2);
  await answer(1, ["new"]);
  await answer(0, ["old"]);
  expect(result.current.data).toEqual(["new"]);
});

test("an action locks the others until the list shows what it has changed", async () => {
  const { result, loads, answer, focus, drop } = openList();
  await answer(0, ["anna", "vera"]);
  await drop("anna");
  await pass(1000);
  const other = jest.fn(async () => {});
  await drop("vera", other);
  expect(other).not.toHaveBeenCalled();
  expect(result.current.running).toBe("anna");

  // The member has looked at somebody meanwhile: that load is the one that counts.
  focus(false);
  focus(true);
  await answer(1, ["vera"]);
  expect(result.current).toMatchObject({ data: ["anna", "vera"], locked: true });
  await answer(2, ["vera"]);
  expect(loads).toHaveLength(3);
  expect(result.current).toMatchObject({ data: ["vera"], locked: false, running: null });
});

test("what was saved shows even when the list can't be loaded anew", async () => {
  const { result, answer, fail, drop } = openList();
  await answer(0, ["anna", "vera"]);
  await drop("anna");
  await fail(1);
  expect(result.current).toMatchObject({ data: ["vera"], actionError: null });
});

test("whoever was blocked leaves at once, while the list loads or when it can't", async () => {
  const { result, answer, fail, focus } = openList();
  await answer(0, ["anna", "vera"]);
  focus(false);
  act(() => tellOfCandidate({ kind: "blocked", userId: "anna" }));
  focus(true);
  expect(result.current).toMatchObject({ data: ["vera"], loading: true });
  await fail(1);
  expect(result.current.data).toEqual(["vera"]);
});

test("whoever was answered on another screen does not wait for an answer here again", async () => {
  const { result, loads, answer, focus, drop } = openList();
  const tell = (userId: string) =>
    tellOfCandidate({ kind: "answered", userId, requestId: "r1", answer: "decline" });
  await answer(0, ["anna", "vera", "ivan"]);
  focus(false);
  act(() => tell("anna"));
  expect(result.current.data).toEqual(["vera", "ivan"]);

  // The member was back before the portal had answered: what is loaded by then may not know yet.
  focus(true);
  act(() => tell("vera"));
  await answer(1, ["vera", "ivan"]);
  expect(result.current).toMatchObject({ data: ["ivan"], loading: true });
  await answer(2, ["ivan"]);

  // An answer given in the list itself keeps the card until it has been loaded anew.
  await drop("ivan", () => new Promise((done) => setTimeout(done, 500)).then(() => tell("ivan")));
  await pass(500);
  expect(loads).toHaveLength(4);
  expect(result.current.data).toEqual(["ivan"]);
  await answer(3, []);
  expect(result.current.data).toEqual([]);
});

test("whoever was answered on their card while the list was busy with another one asks no more", async () => {
  const { result, answer, fail, drop } = openList();
  await answer(0, ["anna", "vera", "ivan"]);
  await drop("anna");
  act(() => tellOfCandidate({ kind: "answered", userId: "vera", requestId: "r1", answer: "decline" }));
  await fail(1);
  await fail(2);
  expect(result.current.data).toEqual(["ivan"]);
});

test("a failed action leaves the list as it is and says so", async () => {
  const { result, loads, answer, drop } = openList();
  await answer(0, ["anna"]);
  await drop("anna", () => Promise.reject(new Error("offline")));
  await pass(1000);
  expect(loads).toHaveLength(1);
  expect(result.current).toMatchObject({
    data: ["anna"],
    locked: false,
    actionError: "Нет соединения с сервером.",
  });
});

test("what the portal no longer knows leaves the list, and the member is told why", async () => {
  const { result, answer, drop } = openList();
  await answer(0, ["anna", "vera"]);
  await drop("anna", () => Promise.reject(new ApiError(409, "На этот запрос уже ответили", null)));
  await answer(1, ["vera"]);
  expect(result.current).toMatchObject({ data: ["vera"], actionError: "На этот запрос уже ответили" });
});

test("a failure is told also to whoever has left the list", async () => {
  const { unmount, answer, drop } = openList();
  await answer(0, ["anna"]);
  await drop("anna", () => new Promise((_resolve, reject) => setTimeout(reject, 500, new Error("offline"))));
  unmount();
  await pass(500);
  expect(mockShowAlert.mock.calls).toEqual([
    [{ title: "Знакомства", message: "Не вышло. Нет соединения с сервером." }],
  ]);
});
