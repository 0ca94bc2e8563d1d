import { createContext, useContext } from "react";

import type { ChatStreamHandle } from "./chat-stream";

export type { ChatStreamEvent, ChatStreamHandle } from "./chat-stream";

export const ChatStreamContext = createContext<ChatStreamHandle | null>(null);

export function useChatStream(): ChatStreamHandle {
  const handle = useContext(ChatStreamContext);
  if (!handle) throw new Error("useChatStream вне ChatStreamProvider");
  return handle;
}
