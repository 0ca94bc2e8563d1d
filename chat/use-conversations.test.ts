import { act, renderHook } from "@testing-library/react-native";

import { conversationOf, IVAN, messageAt } from "./fake-records";
import { useConversations } from "./use-conversations";

import { createFakeStream } from "@/shell/live/fake-stream";

const mockScreen = { focused: true };
jest.mock("expo-router", () => ({ useIsFocused: () => mockScreen.focused }));
const mockSession = { signInMark: () => 0, api: { request: jest.fn() }, user: { id: "anna" } };
jest.mock("@/shell/session/session-context", () => ({ useSession: () => mockSession }));
const mockStream = createFakeStream();
jest.mock("@/shell/stream/chat-stream-context", () => ({ useChatStream: () => mockStream.handle }));

test("each return to the screen loads the list anew and draws only what has changed", async () => {
  const portal = { conversations: [conversationOf({ id: "a" }), conversationOf({ id: "b" })] };
  mockSession.api.request.mockImplementation(async () => ({ ...structuredClone(portal), requestsCount: 1 }));
  const { result, rerender } = renderHook(useConversations);
  const focus = (focused: boolean) =>
    act(async () => {
      mockScreen.focused = focused;
      rerender(undefined);
    });
  await focus(true);
  expect(mockSession.api.request).toHaveBeenCalledTimes(1);
  const before = result.current.list;
  expect(before).toHaveLength(2);

  await focus(false);
  await focus(true);
  expect(mockSession.api.request).toHaveBeenCalledTimes(2);
  expect(result.current.list).toBe(before);

  portal.conversations[1] = conversationOf({ id: "b", muted: true });
  await focus(false);
  await focus(true);
  expect(result.current.list?.map((entry, index) => entry === before?.[index])).toEqual([true, false]);
});

test("the member's own messages don't count as unread", async () => {
  const { result } = renderHook(useConversations);
  await act(async () => undefined);
  const write = (minute: number, author: typeof IVAN) => {
    const message = messageAt(minute, { author });
    mockStream.emit({ type: "message.created", conversationId: "a", message });
  };
  await act(async () => write(1, { id: "anna", name: "Анна" }));
  await act(async () => write(2, IVAN));
  expect(result.current.list?.find(({ id }) => id === "a")?.unreadCount).toBe(1);
});
