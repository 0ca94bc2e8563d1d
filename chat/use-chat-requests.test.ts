import { act, renderHook } from "@testing-library/react-native";

import type { ChatRequest } from "./records";
import { useChatRequests } from "./use-chat-requests";

const mockPush = jest.fn();
const mockFocus = { focused: true };
jest.mock("expo-router", () => ({
  useRouter: () => ({ push: mockPush }),
  useNavigation: () => ({ isFocused: () => mockFocus.focused }),
}));
jest.mock("@/shell/use-app-in-front", () => ({ useInView: () => mockFocus.focused }));
const mockAlert = jest.fn();
jest.mock("@/shell/alert", () => ({ showAlert: (request: unknown) => mockAlert(request) }));
const mockApi = { request: jest.fn() };
jest.mock("@/shell/session/session-context", () => ({ useSession: () => ({ api: mockApi }) }));

const request = (id: string): ChatRequest => ({
  conversation: { id },
  from: { id: `from-${id}`, name: "Иван" },
  message: { body: "Привет" },
  createdAt: "2026-01-01T10:00:00.000Z",
  lowTrust: false,
});
const ivan = request("ivan");
const vera = request("vera");

const sent = () =>
  mockApi.request.mock.calls.filter(([, options]) => options?.method === "POST").map(([path]) => path);

/** The server goes on listing both requests, whatever is answered. */
async function show(answer: () => Promise<unknown>) {
  mockApi.request.mockImplementation(async (path: string) =>
    path === "/chat/requests" ? { requests: [ivan, vera] } : answer(),
  );
  const { result, rerender, unmount } = renderHook(useChatRequests);
  await act(async () => undefined);
  return {
    get current() {
      return result.current;
    },
    unmount,
    rerender: () => act(async () => rerender({})),
  };
}

beforeEach(() => {
  jest.resetAllMocks();
  mockFocus.focused = true;
});

test("an accepted request opens its chat and stays away, even while the server still lists it", async () => {
  const screen = await show(async () => null);
  await act(async () => {
    screen.current.accept(ivan);
    screen.current.accept(ivan);
  });
  expect(sent()).toEqual(["/chat/conversations/ivan/accept"]);
  expect(mockPush).toHaveBeenCalledWith({ pathname: "/chat/[id]", params: { id: "ivan" } });
  await act(async () => screen.current.refresh());
  expect(screen.current.requests).toEqual([vera]);
});

test.each([
  ["accept", "Не получилось принять запрос"],
  ["decline", "Не получилось отклонить запрос"],
] as const)("a request whose %s failed stays and can be tried again", async (action, message) => {
  const screen = await show(() => Promise.reject(new Error("")));
  await act(async () => screen.current[action](ivan));
  expect(screen.current).toMatchObject({ requests: [ivan, vera], actionError: message });
  expect(screen.current.running.size).toBe(0);
  await act(async () => screen.current[action](ivan));
  expect(sent()).toHaveLength(2);
  expect(mockPush).not.toHaveBeenCalled();
});

test("a failure after the screen was left is told all the same", async () => {
  let refuse = (_: Error) => undefined as void;
  const screen = await show(() => new Promise((_, reject) => (refuse = reject)));
  await act(async () => screen.current.decline(ivan));
  screen.unmount();
  await act(async () => refuse(new Error("Нет доступа")));
  expect(mockAlert).toHaveBeenCalledWith({
    title: "Не получилось отклонить запрос",
    message: "Нет доступа",
  });
});

test("a late acceptance opens nothing over another screen", async () => {
  const screen = await show(async () => (mockFocus.focused = false));
  await act(async () => screen.current.accept(ivan));
  expect(screen.current.requests).toEqual([vera]);
  expect(mockPush).not.toHaveBeenCalled();
});

test("who comes back sees what has come meanwhile", async () => {
  const screen = await show(async () => null);
  mockFocus.focused = false;
  await screen.rerender();
  mockApi.request.mockResolvedValue({ requests: [vera] });
  mockFocus.focused = true;
  await screen.rerender();
  expect(screen.current.requests).toEqual([vera]);
});
