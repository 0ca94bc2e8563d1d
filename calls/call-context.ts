import { createContext, use } from "react";

/** Where the one-to-one call of this phone stands. */
export type ChatCallPhase = "idle" | "incoming" | "outgoing" | "connecting" | "active" | "ended";

export type ChatCallsValue = { state: { phase: ChatCallPhase } };

export const ChatCallsContext = createContext<ChatCallsValue | null>(null);

/** The one-to-one call of this phone; null where no call engine runs. */
export function useChatCalls(): ChatCallsValue | null {
  return use(ChatCallsContext);
}
