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

async function show(create: () => Promise<unknown> = async () => ({ id: "made" })) {
  mockApi.request.mockImplementation(async (path: string) => {
    if (path === "/chat/people") return { people: [] };
    if (path === "/chat/channel-communities") return { communities: COMMUNITIES };
    return path === "/chat/conversations" ? create() : { items: [{ name: "Минская Ятра" }] };
  });
  const { result, rerender } = renderHook(useNewConversation);
  await act(async () => undefined);
  return { form: result, rerender };
}

beforeEach(() => {
  jest.resetAllMocks();
  jest.useFakeTimers();
  mockFocus.focused = true;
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
  expect(sent("/chat/conversations")).toHaveLength(2);
  expect(form.current.draft).toMatchObject({ title: "Кухня", memberIds: ["ivan"] });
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
