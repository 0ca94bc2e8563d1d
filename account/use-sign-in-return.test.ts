import { act, renderHook } from "@testing-library/react-native";

import { useSignInReturn } from "./use-sign-in-return";

const mockParams: Record<string, string> = {};
const mockRouter = { replace: jest.fn(), dismissTo: jest.fn() };
const mockFocus = { focused: true };
jest.mock("expo-router", () => ({
  useLocalSearchParams: () => mockParams,
  useRouter: () => mockRouter,
  useNavigation: () => ({ isFocused: () => mockFocus.focused }),
}));
const mockSession = { status: "guest", token: null as string | null, completeSignIn: jest.fn() };
jest.mock("@/shell/session/session-context", () => ({
  useSession: () => ({ ...mockSession, getAccessToken: () => mockSession.token }),
}));
jest.mock("@/shell/variant/app-variant", () => ({ appAuthRedirect: () => "talinkora://auth" }));

beforeEach(() => {
  jest.resetAllMocks();
  Object.assign(mockSession, { status: "guest", token: null });
  mockFocus.focused = true;
  mockParams.code = "a b";
});

async function show() {
  renderHook(useSignInReturn);
  await act(async () => undefined);
}

test("a completed sign-in opens the app", async () => {
  mockSession.completeSignIn.mockImplementation(async () => (mockSession.token = "token"));
  await show();
  expect(mockSession.completeSignIn).toHaveBeenCalledWith("talinkora://auth?code=a+b");
  expect(mockRouter.replace).toHaveBeenCalledWith("/");
});

test("a return that the restarted app can't use leads back to the login screen", async () => {
  await show();
  expect(mockRouter.dismissTo).toHaveBeenCalledWith({ pathname: "/login", params: {} });
});

test("a failure is told on the login screen", async () => {
  mockSession.completeSignIn.mockRejectedValue(new Error("Вход отменён на сайте"));
  await show();
  const target = { pathname: "/login", params: { error: "Вход отменён на сайте" } };
  expect(mockRouter.dismissTo).toHaveBeenCalledWith(target);
});

test("nothing is done while the stored sign-in is restored", async () => {
  mockSession.status = "loading";
  await show();
  expect(mockSession.completeSignIn).not.toHaveBeenCalled();
});

test("a late outcome leaves the screen that took its place alone", async () => {
  mockSession.completeSignIn.mockImplementation(async () => (mockFocus.focused = false));
  await show();
  expect([mockRouter.replace, mockRouter.dismissTo].flatMap(({ mock }) => mock.calls)).toEqual([]);
});
