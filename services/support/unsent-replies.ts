import { createStore } from "@/shell/store";

/**
 * What the member was writing, by ticket. A tap on the news of support's answer opens the ticket anew, just when
 * they may be in the middle of a sentence.
 */
export const unsentReplies = createStore<Readonly<Record<string, string>>>({});

export function keepReply(ticketId: string, text: string): void {
  unsentReplies.set({ ...unsentReplies.get(), [ticketId]: text });
}
