import { act, renderHook } from "@testing-library/react-native";

import { useNewConversation } from "./use-new-conversation";

const mockRouter = { replace: jest.fn() };
const mockFocus = { focused: true };
jest.mock("expo-router", () => ({
  useRouter: () => mockRouter,
  useIsFocused: () => mockFocus.focused,
}));
const mockAlert = jest.fn();
jest.mock("@/shell/alert", () => ({ showAlert: (request: unknown) => mockAlert(request) }));
const mockApi = { request: jest.fn() };
jest.mock("@/shell/session/session-context", () => ({
  useSession: () => ({ api: mockApi, user: { id: "anna" } }),
}));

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
let listed: { id: string }[] = [];

async function show(create: () => Promise<unknown> = async () => ({ id: "made" })) {
  mockApi.request.mockImplementation(async (path: string, options?: { method?: string }) => {
    if (path === "/chat/people") return { people: [] };
    if (path === "/chat/channel-communities") return { communities: COMMUNITIES };
    const detail = listed.find(({ id }) => path === `/chat/conversations/${id}`);
    if (detail) return detail;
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

const group = (
  id: string,
  { joinedAt = new Date().toISOString(), others = ["ivan"], myRole = "owner" } = {},
) => ({
  id,
  kind: "group",
  title: "Хлеб",
  myRole,
  membersCount: others.length + 1,
  members: [
    { user: { id: "anna" }, role: "owner", joinedAt },
    ...others.map((userId) => ({ user: { id: userId }, role: "member", joinedAt })),
  ],
});
const othersAlike = () => [
  group("of an earlier year", { joinedAt: "2020-01-01T00:00:00Z" }),
  group("without the chosen", { others: [] }),
  group("of somebody else", { myRole: "member" }),
];

test("a group that wasn't made is not taken for another of the same name", async () => {
  listed = othersAlike();
  const { form } = await show(() => Promise.reject(new TypeError("Failed to fetch")));
  act(() => form.current.change({ title: "Хлеб", memberIds: ["ivan"] }));
  await act(async () => form.current.create());
  expect(form.current.error).not.toBeNull();
  expect(mockRouter.replace).not.toHaveBeenCalled();
});

test("a group whose answer was lost is opened", async () => {
  const { form } = await show(async () => {
    listed = [...othersAlike(), group("arrived")];
    throw new TypeError("Failed to fetch");
  });
  act(() => form.current.change({ title: "Хлеб", memberIds: ["ivan"] }));
  await act(async () => form.current.create());
  expect(groupsSent()).toHaveLength(1);
  expect(mockRouter.replace).toHaveBeenCalledWith({ pathname: "/chat/[id]", params: { id: "arrived" } });
});

test("a group that wasn't made is not taken for the one that was made just before", async () => {
  const fill = async (create: () => Promise<unknown>) => {
    const { form } = await show(create);
    act(() => form.current.change({ title: "Хлеб", memberIds: ["ivan"] }));
    await act(async () => form.current.create());
    return form;
  };
  await fill(async () => {
    listed = [group("former")];
    return { id: "former" };
  });
  const form = await fill(() => Promise.reject(new TypeError("Failed to fetch")));
  expect(form.current.error).not.toBeNull();
  expect(mockRouter.replace).toHaveBeenCalledTimes(1);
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

test("a group that failed after its form was left is told, and needn't be filled in again", async () => {
  let refuse = (_: Error) => undefined as void;
  const { form, unmount } = await show(() => new Promise((_, reject) => (refuse = reject)));
  act(() => form.current.change({ title: "Мёд", memberIds: ["ivan"] }));
  await act(async () => form.current.create());
  unmount();
  await act(async () => refuse(new Error("")));
  expect(mockAlert).toHaveBeenCalledTimes(1);
  const again = await show();
  expect(again.form.current.draft).toMatchObject({ title: "Мёд", memberIds: ["ivan"] });
  again.unmount();
  expect((await show()).form.current.draft.title).toBe("");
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
