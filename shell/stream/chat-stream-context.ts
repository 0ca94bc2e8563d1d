/*
 * Hands the one chat stream down the React tree; the default is null, so reading it outside a
 * provider throws at once.
 */
import { createContext, useContext } from "react";

import type { HoldableChatStream } from "./chat-stream";

export type { ChatStreamEvent, ChatStreamHandle, HoldableChatStream } from "./chat-stream";

export const ChatStreamContext = createContext<HoldableChatStream | null>(null);

export function useChatStream(): HoldableChatStream {
  const handle = useContext(ChatStreamContext);
  if (!handle) throw new Error("useChatStream вне ChatStreamProvider");
  return handle;
}
