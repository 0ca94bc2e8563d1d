import { act, renderHook } from "@testing-library/react-native";

import { useCommunityConversations } from "./use-community-conversations";

import type { DiscoverItem } from "@/chat/records";
import { showAlert } from "@/shell/alert";
import { DOUBLE_PRESS_MS } from "@/shell/double-press";

const mockRouter = { navigate: jest.fn() };
const mockFocus = { focused: true };
jest.mock("expo-router", () => ({
  useRouter: () => mockRouter,
  useNavigation: () => ({ isFocused: () => mockFocus.focused }),
  useIsFocused: () => mockFocus.focused,
}));
const mockApi = { request: jest.fn() };
jest.mock("@/shell/session/session-context", () => ({ useSession: () => ({ api: mockApi }) }));
jest.mock("@/platform/app-state");
jest.mock("@/shell/alert", () => ({ showAlert: jest.fn() }));

const item = (id: string, kind: "group" | "channel"): DiscoverItem => ({
  conversation: { id, kind, title: id, avatarUrl: null, membersCount: 2 },
  joined: false,
});
const CHANNEL = item("news", "channel");
const GROUP = item("garden", "group");

/** Requests to join wait for their turn. */
async function show() {
  const joins: { path: string; resolve: () => void; reject: (error: Error) => void }[] = [];
  mockApi.request.mockImplementation((path: string) =>
    path.startsWith("/chat/discover")
      ? Promise.resolve({ items: [CHANNEL, GROUP] })
      : new Promise<void>((resolve, reject) => joins.push({ path, resolve, reject })),
  );
  const { result, rerender } = renderHook(() => useCommunityConversations("lotus"));
  await act(async () => undefined);
  const joined = () =>
    result.current.items?.filter((each) => each.joined).map((each) => each.conversation.id);
  return { hook: result, rerender, joins, joined };
}

beforeEach(() => {
  jest.resetAllMocks();
  mockFocus.focused = true;
  jest.useFakeTimers();
});
afterEach(() => jest.useRealTimers());

test("one channel at a time is joined at once, then opens", async () => {
  const { hook, joins, joined } = await show();
  act(() => {
    hook.current.join(CHANNEL);
    hook.current.join(item("other", "channel"));
  });
  expect(joins.map(({ path }) => path)).toEqual(["/chat/conversations/news/subscribe"]);
  expect(hook.current.joining).toBe("news");
  await act(async () => joins[0]?.resolve());
  expect(mockRouter.navigate).toHaveBeenCalledWith({ pathname: "/chat/[id]", params: { id: "news" } });
  expect(joined()).toEqual(["news"]);
});

test("a group is joined only after a question", async () => {
  const { hook, joins } = await show();
  act(() => hook.current.join(GROUP));
  expect(joins).toEqual([]);
  const [request] = jest.mocked(showAlert).mock.lastCall ?? [];
  expect(request?.title).toBe("Вступить в «garden»?");
  act(() => request?.buttons?.[1]?.onPress?.());
  expect(joins).toHaveLength(1);
});

test("a failure stands under its own row and frees the others", async () => {
  const { hook, joins, joined } = await show();
  act(() => hook.current.join(CHANNEL));
  await act(async () => joins[0]?.reject(new Error("")));
  expect(hook.current.joinError).toEqual({
    conversationId: "news",
    message: "Не получилось войти в беседу",
  });
  await act(async () => jest.advanceTimersByTime(DOUBLE_PRESS_MS));
  expect(hook.current.joining).toBeNull();
  expect(joined()).toEqual([]);
});

test("who has left the screen meanwhile is not taken into the conversation", async () => {
  const { hook, rerender, joins, joined } = await show();
  act(() => hook.current.join(CHANNEL));
  mockFocus.focused = false;
  rerender(undefined);
  await act(async () => joins[0]?.resolve());
  expect(mockRouter.navigate).not.toHaveBeenCalled();
  expect(joined()).toEqual(["news"]);
});

test("a list asked for before the join doesn't take it back", async () => {
  const { hook, joins, joined } = await show();
  const answer = mockApi.request.getMockImplementation();
  let deliver: () => void = () => undefined;
  mockApi.request.mockImplementationOnce(
    (path: string) => new Promise((resolve) => (deliver = () => resolve(answer?.(path)))),
  );
  act(() => hook.current.load());
  act(() => hook.current.join(CHANNEL));
  await act(async () => joins[0]?.resolve());
  await act(async () => deliver());
  expect(joined()).toEqual(["news"]);
});
