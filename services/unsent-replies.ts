/**
 * What the member was writing, by ticket. A tap on the news of support's answer opens the ticket anew, just when
 * they may be in the middle of a sentence.
 */
const unsent = new Map<string, string>();

export function unsentReply(ticketId: string): string {
  return unsent.get(ticketId) ?? "";
}

export function keepReply(ticketId: string, text: string): void {
  if (text === "") unsent.delete(ticketId);
  else unsent.set(ticketId, text);
}
