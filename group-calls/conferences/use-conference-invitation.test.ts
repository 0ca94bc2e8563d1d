/*
 * Runs the invitation hook with a mocked router, session and questionnaire gate to check where a
 * member ends up once let in. The mocks read shared objects, so a test changes a field and
 * rerenders to let the hook see it. Opening the invitation leaves the join request unanswered,
 * which gives a test time to move the focus or unmount first.
 */
import { act, renderHook } from "@testing-library/react-native";

import { pendingConference } from "./pending-conference";
import { useConferenceInvitation } from "./use-conference-invitation";

/**
 * Jest lifts its `jest.mock` calls above the imports and lets their factories use outer variables
 * only when the names begin with "mock". These are read inside functions, by which time they have
 * been set.
 */
const mockRouter = {
  replace: jest.fn(),
  dismissTo: jest.fn(),
  dismissAll: jest.fn(),
  canDismiss: () => false,
};
const mockScreen = { focused: true };
jest.mock("expo-router", () => ({
  useRouter: () => mockRouter,
  useIsFocused: () => mockScreen.focused,
}));
const mockSession = { status: "signed", user: null as object | null, api: { request: jest.fn() } };
const mockReloadUser = jest.fn();
jest.mock("@/shell/session/session-context", () => ({
  // The session is a new object each time but keeps the same `api`. The hook's effect depends on
  // that one, and a new one would send the requests again.
  useSession: () => ({ ...mockSession, reloadUser: mockReloadUser }),
}));
const mockGate = { visible: false };
jest.mock("@/account/onboarding/onboarding-gate", () => ({ useOnboardingGate: () => ({ ...mockGate }) }));

const TOKEN = "t".repeat(32);
const CHAT = { pathname: "/chat/[id]", params: { id: "c1" } };

/** Opens the invitation; the result lets the server answer that the member is in. */
async function open() {
  // Replaced by the resolver of the join request once that has been made. `letIn` reads the
  // variable when called, so it gets the resolver and not this placeholder.
  let answer = (_entry: object): void => undefined;
  mockSession.api.request.mockImplementation((path: string) =>
    path.endsWith("/join") ? new Promise((resolve) => (answer = resolve)) : Promise.resolve({ denial: "" }),
  );
  const { result, rerender, unmount } = renderHook(() => useConferenceInvitation(TOKEN));
  // Lets the invitation arrive, so that a signed-in member is already waiting for the join when
  // the helper returns.
  await act(async () => undefined);
  const letIn = () => act(async () => answer({ conversationId: "c1" }));
  return { step: () => result.current.step, rerender: () => rerender(undefined), unmount, letIn };
}

beforeEach(() => {
  // Forgets the recorded calls but leaves implementations in place; the fields of the shared
  // objects need resetting by hand.
  jest.clearAllMocks();
  mockScreen.focused = true;
  mockSession.user = {};
  mockGate.visible = false;
});

test("a call that lies over the invitation is not replaced by the chat, which opens after it", async () => {
  const { step, rerender, letIn } = await open();
  expect(step()).toMatchObject({ kind: "enter" });
  mockScreen.focused = false;
  rerender();
  await letIn();
  expect(mockRouter.replace).not.toHaveBeenCalled();
  mockScreen.focused = true;
  rerender();
  expect(mockRouter.replace).toHaveBeenCalledWith(CHAT);
});

test("whoever has gone on to something else is left there", async () => {
  const { unmount, letIn } = await open();
  unmount();
  await letIn();
  expect(mockRouter.replace).not.toHaveBeenCalled();
});

test("a record that comes late may still bring up the questionnaire", async () => {
  mockSession.user = null;
  const { rerender, letIn } = await open();
  // Shows the gate while the record is still awaited, before the hook stores the conversation id,
  // so entering already sees the questionnaire as owed.
  mockReloadUser.mockImplementation(async () => {
    mockGate.visible = true;
    rerender();
  });
  await letIn();
  expect(mockRouter.replace).not.toHaveBeenCalled();
  expect(mockRouter.dismissTo).toHaveBeenCalledWith("/onboarding");
  // The token must outlast the detour, and taking it also empties the shared store.
  expect(pendingConference.take()).toBe(TOKEN);
});
