import { act, renderHook } from "@testing-library/react-native";

import type { InboxPage } from "./inbox-api";
import type { InboxItem } from "./inbox-rules";
import { unreadCount } from "./unread-count";
import { useInbox } from "./use-inbox";

import { openBrowser, openLink } from "@/platform/browser";
import type { ApiRequest } from "@/shell/api/api-client";

const mockRequest = jest.fn<Promise<unknown>, [path: string, request?: ApiRequest]>();
const mockRouter = { push: jest.fn() };
let mockFocused = true;
jest.mock("expo-router", () => ({ useRouter: () => mockRouter, useIsFocused: () => mockFocused }));
jest.mock("@/platform/app-state");
jest.mock("@/platform/browser", () => ({ openBrowser: jest.fn(), openLink: jest.fn() }));
jest.mock("@/shell/session/session-context", () => ({
  useSession: () => ({ api: { request: mockRequest } }),
}));
jest.mock("@/shell/variant/app-variant", () => ({
  appVariant: () => ({ webOrigin: "https://talinkora.example" }),
}));

const item = (id: string, part: Partial<InboxItem> = {}): InboxItem => ({
  id,
  title: id,
  category: "chat",
  url: "/chat/anna",
  createdAt: "2026-03-05T10:00:00Z",
  readAt: null,
  ...part,
});
const page = (items: InboxItem[], part: Partial<InboxPage> = {}): InboxPage => ({
  items,
  nextCursor: null,
  unreadCount: items.filter(({ readAt }) => readAt === null).length,
  ...part,
});
const sent = () => mockRequest.mock.calls.map(([path]) => path.replace("/notifications/inbox", ""));

async function openInbox(first: InboxPage) {
  mockRequest.mockResolvedValueOnce(first);
  const { result, rerender } = renderHook(useInbox);
  await act(async () => undefined);
  mockRequest.mockClear();
  return {
    inbox: () => result.current,
    shown: () => result.current.sections?.map(({ title, data }) => [title, ...data.map(({ id }) => id)]),
    focus: (focused: boolean) =>
      act(async () => {
        mockFocused = focused;
        rerender({});
      }),
  };
}

beforeEach(() => {
  jest.useFakeTimers({ now: new Date("2026-03-05T12:00:00Z") });
  jest.resetAllMocks();
  mockFocused = true;
});
afterEach(() => jest.useRealTimers());

test("opening an entry marks it without waiting", async () => {
  const { inbox, shown, focus } = await openInbox(page([item("a"), item("b")], { unreadCount: 7 }));
  mockRequest.mockRejectedValue(new TypeError("offline"));
  await act(async () => inbox().open(item("a")));
  expect(mockRequest.mock.calls).toEqual([
    ["/notifications/inbox/read", { method: "POST", body: { ids: ["a"] } }],
  ]);
  expect(mockRouter.push.mock.calls).toEqual([[{ pathname: "/chat/[id]", params: { id: "anna" } }]]);
  expect(shown()).toEqual([
    ["Новое", "b"],
    ["Сегодня", "a"],
  ]);
  expect([inbox().unreadCount, unreadCount()]).toEqual([6, 6]);

  await focus(false);
  mockRequest.mockResolvedValue(page([item("a"), item("b")], { unreadCount: 7 }));
  await focus(true);
  expect(shown()).toEqual([["Новое", "a", "b"]]);
  expect(inbox().unreadCount).toBe(7);
});

test("an answer that was on its way doesn't bring a read entry back", async () => {
  const { inbox, shown } = await openInbox(page([item("a")]));
  const read = item("a", { readAt: "2026-03-05T12:00:00Z" });
  let answer = (_page: InboxPage) => {};
  mockRequest
    .mockReturnValueOnce(new Promise((resolve) => (answer = resolve)))
    .mockResolvedValueOnce(null)
    .mockResolvedValueOnce(page([read]));
  await act(async () => inbox().refresh());
  await act(async () => inbox().open(item("a")));
  await act(async () => answer(page([item("a")])));
  expect(shown()).toEqual([["Сегодня", "a"]]);
});

test("an entry that only the site has opens there, and a failure names the address", async () => {
  const entry = item("a", { url: "/market/offers?from=push#top", readAt: "2026-03-05T11:00:00Z" });
  const { inbox } = await openInbox(page([entry]));
  jest.mocked(openBrowser).mockRejectedValue(new Error("none"));
  jest.mocked(openLink).mockRejectedValue(new Error("none"));
  await act(async () => inbox().open(entry));
  expect(openLink).toHaveBeenCalledWith("https://talinkora.example/market/offers?from=push#top");
  expect(inbox().siteError).toContain("talinkora.example/market/offers");
  expect([mockRouter.push.mock.calls, mockRequest.mock.calls]).toEqual([[], []]);
});

test("as much as was shown loads again, and of another search the usual page", async () => {
  const many = Array.from({ length: 37 }, (_, index) => item(`${index}`));
  const { inbox, focus } = await openInbox(page(many));
  mockRequest.mockResolvedValue(page(many));
  await act(async () => inbox().markAllRead());
  await focus(false);
  await focus(true);
  await act(async () => inbox().search("a"));
  expect(sent()).toEqual(["/read", "?limit=37", "?limit=37", "?limit=20&q=a"]);
  expect(mockRequest.mock.calls[0]?.[1]).toEqual({ method: "POST", body: {} });
});

test("a search leaves the former list until its answer, and counts what it found", async () => {
  const { inbox, shown } = await openInbox(page([item("a")], { unreadCount: 9 }));
  let answer = (_page: InboxPage) => {};
  mockRequest.mockReturnValueOnce(new Promise((resolve) => (answer = resolve)));
  await act(async () => inbox().search("чай "));
  expect([shown(), inbox().unreadCount, inbox().searchActive]).toEqual([[["Новое", "a"]], 9, false]);
  await act(async () => answer(page([item("b")], { unreadCount: 9 })));
  expect([shown(), inbox().unreadCount, inbox().searchActive]).toEqual([[["Новое", "b"]], 1, true]);
  expect(sent()).toEqual(["?limit=20&q=%D1%87%D0%B0%D0%B9"]);
});

test("a day that comes back after another is a section of its own", async () => {
  const on = (id: string, day: number) =>
    item(id, { createdAt: `2026-03-0${day}T10:00:00Z`, readAt: "2026-03-05T11:00:00Z" });
  const { inbox } = await openInbox(page([on("a", 5), on("b", 4), on("c", 5)]));
  expect(new Set(inbox().sections?.map(({ key }) => key)).size).toBe(3);
});
