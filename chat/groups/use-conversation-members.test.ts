/*
 * Runs the members hook against a mocked API whose reads are answered at once and whose changes
 * stay open until a test settles them. That lets a test press twice, unmount, close the dialog or
 * lose focus while a request is under way, and then check the list, the error and the navigation.
 */
import { act, renderHook } from "@testing-library/react-native";

import type { ChatMember, ChatRole } from "../records";
import { useConversationMembers } from "./use-conversation-members";

import { showAlert } from "@/shell/alert";
import { ApiError, FormerMemberError } from "@/shell/api/api-client";

jest.mock("@/shell/alert", () => ({ showAlert: jest.fn() }));
/**
 * Jest lifts jest.mock calls above the imports and lets their factories use outside variables
 * whose names start with mock.
 */
const mockRouter = { dismissTo: jest.fn() };
const mockFocus = { focused: true };
jest.mock("expo-router", () => ({
  useRouter: () => mockRouter,
  useIsFocused: () => mockFocus.focused,
}));
const mockApi = { request: jest.fn() };
jest.mock("@/shell/session/session-context", () => ({ useSession: () => ({ api: mockApi }) }));

const member = (id: string, role: ChatRole): ChatMember => ({
  user: { id, name: id },
  role,
  joinedAt: "2026-01-01T10:00:00.000Z",
});
const detail = {
  id: "group",
  kind: "group",
  myRole: "owner",
  members: [member("вера", "member"), member("анна", "owner"), member("борис", "member")],
};

type Answer = { resolve: () => void; reject: (reason: unknown) => void };

/** Each change waits until the test answers it. */
async function show() {
  const changes: Answer[] = [];
  mockApi.request.mockImplementation(async (path: string, options?: { method?: string }) => {
    // A method in the options marks a change. Its promise is parked in changes in the order of
    // sending, so settle(0) answers the first one; a call without a method is a read.
    if (options?.method) return new Promise<void>((resolve, reject) => changes.push({ resolve, reject }));
    return path === "/chat/people" ? { people: [{ id: "ада", name: "ада" }] } : detail;
  });
  const { result, rerender, unmount } = renderHook(() => useConversationMembers("group"));
  await act(async () => undefined);
  const settle = (index: number, how: (answer: Answer) => void) =>
    act(async () => {
      const answer = changes[index];
      if (!answer) throw new Error(`Change ${index} was never sent`);
      how(answer);
    });
  return { screen: result, rerender, unmount, changes, settle };
}

beforeEach(() => {
  // The reset also drops implementations, so show installs its own each time. The focus flag is a
  // plain value that no reset touches, hence the line below.
  jest.resetAllMocks();
  mockFocus.focused = true;
});

test("one change of members runs at a time, and the list keeps its order", async () => {
  const { screen, changes, settle } = await show();
  act(() => {
    screen.current.invite({ id: "ада", name: "ада" });
    screen.current.setRole("вера", "admin");
  });
  // The second call found a user already busy and was dropped, not queued, which is why the test
  // asks again after the first answer.
  expect(changes).toHaveLength(1);
  expect(screen.current.busyUserId).toBe("ада");
  await settle(0, ({ resolve }) => resolve());
  act(() => screen.current.setRole("вера", "admin"));
  await settle(1, ({ resolve }) => resolve());
  // вера comes second as an admin; ада, added at the end of the list, is sorted before борис among
  // the plain members.
  expect(screen.current.members.map(({ user }) => user.id)).toEqual(["анна", "вера", "ада", "борис"]);
});

test("the server's refusal to let the owner go is told, and the screen stays", async () => {
  const { screen, settle } = await show();
  act(() => screen.current.ask({ kind: "leave" }));
  act(() => screen.current.confirm());
  // After the refusal the hook looks at the members once more and still gets them, so the
  // conversation isn't taken for closed and the first error is the one shown.
  await settle(0, ({ reject }) => reject(new ApiError(409, "Владелец не может выйти", null)));
  expect(screen.current).toMatchObject({ actionError: "Владелец не может выйти", pendingAction: null });
  expect(mockRouter.dismissTo).not.toHaveBeenCalled();
});

test.each([
  ["leaving is answered", new FormerMemberError(), new ApiError(404, "Беседы нет", null)],
  ["it is looked for", new TypeError("Network request failed"), new FormerMemberError()],
])("whoever signs in before %s neither hears of it nor asks for it", async (_case, failure, look) => {
  const { screen, unmount, settle } = await show();
  act(() => screen.current.ask({ kind: "leave" }));
  act(() => screen.current.confirm());
  unmount();
  // Forgets the calls of the first load, so that only those after unmounting are counted, and
  // makes the look fail with the case's error.
  mockApi.request.mockClear().mockRejectedValue(look);
  await settle(0, ({ reject }) => reject(failure));
  // A FormerMemberError is passed on without a look. A network error costs one look, which here
  // ends in a FormerMemberError itself.
  expect(mockApi.request).toHaveBeenCalledTimes(failure instanceof FormerMemberError ? 0 : 1);
  expect(showAlert).not.toHaveBeenCalled();
});

test("a removal whose dialog was closed still counts and leaves the next question open", async () => {
  const { screen, changes, settle } = await show();
  act(() => screen.current.ask({ kind: "remove", userId: "вера", name: "вера" }));
  // Both calls see the same pending action, as no render comes between them; the confirming flag
  // stops the second.
  act(() => {
    screen.current.confirm();
    screen.current.confirm();
  });
  act(() => screen.current.cancel());
  act(() => screen.current.ask({ kind: "leave" }));
  await settle(0, ({ resolve }) => resolve());
  expect(changes).toHaveLength(1);
  expect(screen.current.members.map(({ user }) => user.id)).toEqual(["анна", "борис"]);
  expect(screen.current.pendingAction).toEqual({ kind: "leave" });
});

test("a deleted conversation's screen waits with going until nothing lies over it", async () => {
  const { screen, rerender, settle } = await show();
  act(() => screen.current.ask({ kind: "delete" }));
  act(() => screen.current.confirm());
  mockFocus.focused = false;
  await settle(0, ({ resolve }) => resolve());
  expect(mockRouter.dismissTo).not.toHaveBeenCalled();
  mockFocus.focused = true;
  // Only a render lets the hook read the changed focus flag, as nothing announces it here.
  rerender({});
  expect(mockRouter.dismissTo).toHaveBeenCalledWith("/");
});

test("people who can't be loaded are told apart from nobody to invite", async () => {
  mockApi.request.mockImplementation(async (path: string) => {
    if (path === "/chat/people") throw new ApiError(403, "Список закрыт", null);
    return detail;
  });
  const { result } = renderHook(() => useConversationMembers("group"));
  await act(async () => undefined);
  expect(result.current.members).toHaveLength(3);
  expect(result.current.people).toMatchObject({
    items: null,
    error: "Список закрыт",
  });
});
