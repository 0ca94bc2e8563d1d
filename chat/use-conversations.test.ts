import { act, renderHook } from "@testing-library/react-native";

import { useConversations } from "./use-conversations";

jest.mock("expo-router", () => ({ useIsFocused: () => true }));
const mockSession = { api: { request: jest.fn() }, user: null };
jest.mock("@/shell/session/session-context", () => ({ useSession: () => mockSession }));
const mockOpened = new Set<() => void>();
const mockStream = {
  subscribe: () => () => undefined,
  onResync: () => () => undefined,
  onFirstOpen: (listener: () => void) => {
    mockOpened.add(listener);
    return () => mockOpened.delete(listener);
  },
};
jest.mock("@/shell/stream/chat-stream-context", () => ({ useChatStream: () => mockStream }));

test("a list that stood before the event stream did is loaded once more", async () => {
  const answers: (() => void)[] = [];
  mockSession.api.request.mockImplementation(
    () => new Promise((resolve) => answers.push(() => resolve({ conversations: [], requestsCount: 0 }))),
  );
  const open = () => act(async () => mockOpened.forEach((tell) => tell()));
  renderHook(useConversations);
  await open();
  expect(answers).toHaveLength(1);
  await act(async () => answers[0]?.());
  await open();
  expect(answers).toHaveLength(2);
});
