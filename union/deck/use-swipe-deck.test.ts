import { act, renderHook } from "@testing-library/react-native";

import { onCandidateNews } from "../candidate-news";
import { candidates } from "../fake-candidates";
import type { UnionApi } from "../union-api";
import { useSwipeDeck } from "./use-swipe-deck";

import { ApiError, type ApiClient } from "@/shell/api/api-client";
import { DOUBLE_PRESS_MS } from "@/shell/double-press";
import { confirmTap } from "@/shell/ui/haptics";

jest.mock("@/shell/ui/haptics", () => ({ confirmTap: jest.fn() }));
let mockApi: ApiClient;
jest.mock("@/shell/session/session-context", () => ({
  useSession: () => ({ api: mockApi, signInMark: () => 1, registerBeforeSignOut: () => () => undefined }),
}));

const mockShowAlert = jest.fn();
jest.mock("@/shell/alert", () => ({ showAlert: (alert: unknown) => mockShowAlert(alert) }));

const LOST = new TypeError("Network request failed");
const pause = (ms = DOUBLE_PRESS_MS) => act(() => jest.advanceTimersByTimeAsync(ms));

type Props = Partial<Parameters<typeof useSwipeDeck>[0]>;

/** A deck of five; each request waits until the test answers it. */
function openDeck(props: Props = {}) {
  const waiting = new Map<string, (reply: unknown) => void>();
  const asked: string[] = [];
  const ask = (text: string) => {
    asked.push(text);
    return new Promise<never>((resolve, reject) => {
      waiting.set(text, (reply) => (reply instanceof Error ? reject(reply) : resolve(reply as never)));
    });
  };
  mockApi = {
    request: (path: string, request?: { method?: string; body?: unknown }) => {
      const { toUserId, decision } = (request?.body ?? {}) as Record<string, string>;
      return ask(toUserId ? `${decision} ${toUserId}` : `${request?.method} ${path}`);
    },
  };
  const unionApi = {
    archive: (userId: string) => ask(`archive ${userId}`),
    archiveList: () => ask("archived"),
    newCycle: () => ask("new cycle"),
  } as unknown as UnionApi;
  const initialProps = {
    items: candidates("a", "b", "c", "d", "e"),
    initialIndex: 0,
    unionApi,
    hasMore: false,
    loadingMore: false,
    moreError: null,
    onNeedMore: jest.fn(),
    onNewCycle: async () => null,
    ...props,
  };
  const open = () => renderHook(useSwipeDeck, { initialProps });
  let hook = open();
  return {
    asked,
    deck: () => hook.result.current,
    shown: () => hook.result.current.view.current?.user.id ?? null,
    change: (changed: Props) => hook.rerender({ ...initialProps, ...changed }),
    close: () => hook.unmount(),
    async reopen() {
      hook.unmount();
      hook = open();
      await pause();
    },
    async answer(text: string, reply: unknown = { matched: false }) {
      await pause(0);
      waiting.get(text)?.(reply);
      await pause(0);
    },
  };
}

beforeEach(() => {
  jest.useFakeTimers();
  mockShowAlert.mockClear();
});
afterEach(() => jest.useRealTimers());

test("an undo brings back whom the portal has let go of, however late the answers come", async () => {
  const { deck, shown, answer, asked } = openDeck();
  expect(deck().undo.allowed).toBe(false);
  act(() => deck().takeSwipe("a", "right"));
  act(() => deck().takeSwipe("b", "left"));
  expect(shown()).toBe("c");
  await answer("like a", { matched: true });
  expect(deck().toast).toMatchObject({ message: "Взаимно! Чат открыт", celebrate: true });
  // The other one is still on its way: nobody knows yet whom an undo would hit.
  expect(deck().undo.allowed).toBe(false);
  await answer("pass b");
  expect(deck().undo.allowed).toBe(true);
  act(() => deck().browse(1));

  act(() => deck().undo.run());
  expect(deck().undo.busy).toBe(true);
  await answer("DELETE /union/swipes/last", null);
  expect(shown()).toBe("b");
  expect(deck().toast).toBeNull();
  await pause();
  expect(deck().undo).toMatchObject({ allowed: false, busy: false });
  expect(asked).toEqual(["like a", "pass b", "DELETE /union/swipes/last"]);
});

test("whoever was blocked after the swipe doesn't come back", async () => {
  const { deck, answer, change } = openDeck();
  act(() => deck().takeSwipe("a", "right"));
  await answer("like a");
  expect(deck().undo.allowed).toBe(true);
  change({ items: candidates("b", "c", "d", "e") });
  expect(deck().undo.allowed).toBe(false);
});

test("a lost answer is told of until the swipe has got through", async () => {
  const { deck, answer, shown } = openDeck();
  act(() => deck().takeSwipe("a", "right"));
  await answer("like a", LOST);
  expect(deck().error).toBe("Нет соединения с сервером.");
  expect(shown()).toBe("b");
  expect(deck().undo.allowed).toBe(false);
  await pause(2000);
  await answer("like a");
  expect(deck().error).toBeNull();
  expect(deck().undo.allowed).toBe(true);
});

test("whoever can't be reached any more leaves the feed as well", async () => {
  const news = jest.fn();
  const stop = onCandidateNews(news);
  const { deck, answer } = openDeck();
  act(() => deck().takeSwipe("a", "right"));
  await answer("like a", new ApiError(404, "Анкета недоступна", null));
  stop();
  expect(deck().error).toBe("Анкета недоступна");
  expect(news).toHaveBeenLastCalledWith({ kind: "removed", userId: "a" });
});

test("an archive takes its own card, and another one that is shown by then stays", async () => {
  const { deck, answer, shown, asked } = openDeck();
  act(() => deck().takeSwipe("a", "left"));
  await answer("pass a");
  await pause();
  act(() => deck().archive.run());
  act(() => deck().archive.run());
  act(() => deck().browse(1));
  act(() => deck().setExpanded(true));
  await answer("archive b");
  expect(shown()).toBe("c");
  expect(deck().expanded).toBe(true);
  expect(deck().view.visible).toHaveLength(3);
  expect(deck().undo.allowed).toBe(false);
  expect(deck().toast?.message).toBe("Убрано в архив. Вернуть можно в «Скрытых»");
  // The second half of a double press must not archive the next one.
  act(() => deck().archive.run());
  expect(asked).toEqual(["pass a", "archive b"]);
});

test("whoever is archived gets no like that still waits, and a lost answer is no failure yet", async () => {
  const { deck, answer, asked, reopen } = openDeck();
  act(() => deck().takeSwipe("a", "right"));
  await answer("like a", LOST);
  await reopen();
  act(() => deck().archive.run());
  await pause(2000);
  await answer("archive a", LOST);
  await answer("archived", { items: candidates("a") });
  expect(asked).toEqual(["like a", "archive a", "archived"]);
  expect(deck()).toMatchObject({ error: null, toast: { celebrate: false } });
});

test("one press is one command, and a card that was browsed away frees the buttons", async () => {
  const { deck, asked } = openDeck();
  // The deck opens by itself: the press was meant for what lay there before.
  act(() => deck().decide("up"));
  expect(deck().command).toBeNull();
  await pause();
  act(() => deck().decide("up"));
  expect(deck().command).toEqual({ direction: "up", userId: "a", nonce: 1 });
  act(() => deck().archive.run());
  expect(asked).toEqual([]);
  await pause();
  act(() => deck().decide("right"));
  expect(deck().command?.nonce).toBe(1);
  expect(confirmTap).toHaveBeenCalledTimes(1);

  act(() => deck().browse(1));
  act(() => deck().decide("left"));
  expect(deck().command).toEqual({ direction: "left", userId: "b", nonce: 2 });
  // Gone before the second half of a double press.
  act(() => deck().takeSwipe("b", "left"));
  act(() => deck().decide("left"));
  expect(deck().command).toBeNull();
  await pause();
  act(() => deck().decide("left"));
  expect(deck().command).toEqual({ direction: "left", userId: "c", nonce: 3 });
});

test("a press just after an answer has changed the card decides on nobody", async () => {
  const { deck, answer, shown, asked } = openDeck();
  const pressAll = () => {
    act(() => deck().decide("right"));
    act(() => deck().archive.run());
  };
  act(() => deck().takeSwipe("a", "left"));
  await answer("pass a");
  act(() => deck().undo.run());
  await pause();
  await answer("DELETE /union/swipes/last", null);
  expect(shown()).toBe("a");
  pressAll();
  await pause();
  act(() => deck().archive.run());
  await pause();
  await answer("archive a");
  expect(shown()).toBe("b");
  pressAll();
  expect(deck().command).toBeNull();
  expect(asked).toEqual(["pass a", "DELETE /union/swipes/last", "archive a"]);
  await pause();
  act(() => deck().decide("right"));
  expect(deck().command?.userId).toBe("b");
});

test("a new round waits for the swipes before it, and is busy until the feed has loaded", async () => {
  let finishLoad: (failure: string | null) => void = () => {};
  const onNewCycle = () => new Promise<string | null>((resolve) => void (finishLoad = resolve));
  const { deck, answer, asked, shown } = openDeck({ items: candidates("a"), onNewCycle });
  act(() => deck().takeSwipe("a", "left"));
  act(() => deck().newCycle.run());
  expect(asked).toEqual(["pass a"]);
  await answer("pass a");
  await answer("new cycle", null);
  await pause();
  expect(deck().newCycle.busy).toBe(true);
  expect(shown()).toBeNull();

  finishLoad("Не удалось загрузить анкеты.");
  await pause();
  expect(deck().newCycle.busy).toBe(false);
  expect(deck().error).toBe("Не удалось загрузить анкеты.");

  act(() => deck().newCycle.run());
  await pause(0);
  await answer("new cycle", null);
  finishLoad(null);
  await pause();
  expect(shown()).toBe("a");
});

test.each<["undo" | "archive" | "newCycle", string, string]>([
  ["undo", "DELETE /union/swipes/last", "Не удалось вернуть анкету."],
  ["archive", "archive b", "Не удалось убрать в архив."],
  ["newCycle", "new cycle", "Не удалось начать круг заново."],
])(
  "whoever has closed the deck hears that what they pressed for has failed: %s",
  async (action, request, what) => {
    const { deck, answer, close } = openDeck();
    act(() => deck().takeSwipe("a", "left"));
    await answer("pass a");
    await pause();
    act(() => deck()[action].run());
    await pause(0);
    close();
    await answer(request, new ApiError(503, "", null));
    await pause(8000);
    const message = `${what} Сервер временно недоступен. Попробуйте позже.`;
    expect(mockShowAlert.mock.calls).toEqual([[{ title: "Знакомства", message }]]);
  },
);

test("whoever has closed the deck hears of a like that is given up, not of one that is sent again", async () => {
  const { deck, answer, close } = openDeck();
  act(() => deck().takeSwipe("a", "right"));
  close();
  const broken = new ApiError(500, "", null);
  await answer("like a", broken);
  await pause(60_000);
  expect(mockShowAlert).not.toHaveBeenCalled();
  await answer("like a", broken);
  const message = "Запрос не отправлен. Сервер временно недоступен. Попробуйте позже.";
  expect(mockShowAlert.mock.calls).toEqual([[{ title: "Знакомства", message }]]);
});

test.each<[string, Props, number]>([
  ["with few cards left", { initialIndex: 1 }, 1],
  ["not with enough of them", { initialIndex: 0 }, 0],
  ["not while it is on its way", { initialIndex: 1, loadingMore: true }, 0],
  ["not by itself after it failed", { initialIndex: 1, moreError: "Нет соединения с сервером." }, 0],
  ["not after the last page", { initialIndex: 1, hasMore: false }, 0],
])("the next page is asked for %s", (_when, props, times) => {
  const onNeedMore = jest.fn();
  openDeck({ hasMore: true, onNeedMore, ...props });
  expect(onNeedMore).toHaveBeenCalledTimes(times);
});
