import { act, renderHook } from "@testing-library/react-native";

import { useNewConversation } from "./use-new-conversation";

const mockRouter = { replace: jest.fn() };
const mockFocus = { focused: true };
jest.mock("expo-router", () => ({
  useRouter: () => mockRouter,
  useIsFocused: () => mockFocus.focused,
}));
const mockApi = { request: jest.fn() };
jest.mock("@/shell/session/session-context", () => ({ useSession: () => ({ api: mockApi }) }));

const COMMUNITIES = [
  { community: { id: "new", name: "Новая община", status: "pending" }, channels: [] },
  { community: { id: "minsk", name: "Минская ятра", status: "active" }, channels: [] },
];

const sent = (start: string) =>
  mockApi.request.mock.calls
    .filter(([path]) => path.startsWith(start))
    .map(([path, options]) => options?.body ?? path);
const groupsSent = () => sent("/chat/conversations").filter((body) => typeof body === "object");
/** What the member's chats hold. */
let listed: unknown[] = [];

async function show(create: () => Promise<unknown> = async () => ({ id: "made" })) {
  mockApi.request.mockImplementation(async (path: string, options?: { method?: string }) => {
    if (path === "/chat/people") return { people: [] };
    if (path === "/chat/channel-communities") return { communities: COMMUNITIES };
    if (path !== "/chat/conversations") return { items: [{ name: "Минская Ятра" }] };
    return options?.method === "POST" ? create() : { conversations: listed };
  });
  const { result, rerender, unmount } = renderHook(useNewConversation);
  await act(async () => undefined);
  return { form: result, rerender, unmount };
}

beforeEach(() => {
  jest.resetAllMocks();
  jest.useFakeTimers();
  mockFocus.focused = true;
  listed = [];
});
afterEach(() => jest.useRealTimers());

test("two presses make one group, whose chat takes the form's place", async () => {
  const { form } = await show();
  act(() => form.current.change({ title: " Кухня " }));
  await act(async () => {
    form.current.create();
    form.current.create();
  });
  expect(sent("/chat/conversations")).toEqual([{ kind: "group", title: "Кухня", memberIds: [] }]);
  expect(mockRouter.replace).toHaveBeenCalledWith({ pathname: "/chat/[id]", params: { id: "made" } });
});

test("a failure keeps the form, which can be sent again", async () => {
  const { form } = await show(() => Promise.reject(new Error("")));
  act(() => form.current.change({ title: "Кухня", memberIds: ["ivan"] }));
  await act(async () => form.current.create());
  expect(form.current).toMatchObject({ error: "Беседа не создалась", saving: false });
  await act(async () => form.current.create());
  expect(groupsSent()).toHaveLength(2);
  expect(form.current.draft).toMatchObject({ title: "Кухня", memberIds: ["ivan"] });
});

const GROUP = { kind: "group", title: "Хлеб", myRole: "owner" };
const OTHERS = [
  { ...GROUP, id: "of an earlier year", membersCount: 2, lastMessageAt: "2020-01-01T00:00:00Z" },
  { ...GROUP, id: "without the chosen", membersCount: 1 },
  { ...GROUP, id: "of somebody else", membersCount: 2, myRole: "member" },
];

test("a group whose answer was lost is opened, though somebody has written there already", async () => {
  const { form } = await show(async () => {
    const lastMessageAt = new Date().toISOString();
    listed = [...OTHERS, { ...GROUP, id: "arrived", membersCount: 2, lastMessageAt }];
    throw new TypeError("Failed to fetch");
  });
  act(() => form.current.change({ title: "Хлеб", memberIds: ["ivan"] }));
  await act(async () => form.current.create());
  expect(groupsSent()).toHaveLength(1);
  expect(mockRouter.replace).toHaveBeenCalledWith({ pathname: "/chat/[id]", params: { id: "arrived" } });
});

test("whoever leaves the form and fills it in anew makes no second group", async () => {
  let arrive = (_: { id: string }) => undefined as void;
  const fill = async () => {
    const shown = await show(() => new Promise((resolve) => (arrive = resolve)));
    act(() => shown.form.current.change({ title: "Соль" }));
    await act(async () => shown.form.current.create());
    return shown;
  };
  const { unmount } = await fill();
  unmount();
  await fill();
  expect(groupsSent()).toHaveLength(1);
  await act(async () => arrive({ id: "made" }));
  expect(mockRouter.replace).toHaveBeenCalledTimes(1);
});

test("a call over the form is not replaced by the new chat, which opens after it", async () => {
  const { form, rerender } = await show(async () => {
    mockFocus.focused = false;
    return { id: "made" };
  });
  act(() => form.current.change({ title: "Кухня" }));
  await act(async () => form.current.create());
  expect(mockRouter.replace).not.toHaveBeenCalled();
  mockFocus.focused = true;
  rerender({});
  expect(mockRouter.replace).toHaveBeenCalledTimes(1);
});

test("a channel starts with the first active community, which a group then keeps", async () => {
  const { form } = await show();
  await act(async () => form.current.create());
  expect(form.current.error).toBe("У группы должно быть название");
  act(() => form.current.setMode("channel"));
  expect(form.current).toMatchObject({ error: null, draft: { communityId: "minsk" } });
  act(() => form.current.setMode("group"));
  expect(form.current.draft.communityId).toBe("minsk");
});

test("a community of the same name is looked up once the typing pauses, and only for a group without one", async () => {
  const { form } = await show();
  for (const title of ["Минская", "Минская я", "минская ятра "]) {
    act(() => form.current.change({ title }));
    await act(async () => jest.advanceTimersByTime(349));
  }
  expect(sent("/communities")).toEqual([]);
  await act(async () => jest.advanceTimersByTime(1));
  expect(sent("/communities")).toEqual([
    `/communities?${new URLSearchParams({ q: "минская ятра" })}&pageSize=5`,
  ]);
  expect(form.current.sameNamedCommunity).toBe("Минская Ятра");
  act(() => form.current.change({ communityId: "minsk" }));
  expect(form.current.sameNamedCommunity).toBeNull();
});
