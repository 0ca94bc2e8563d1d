/*
 * Small rules for the list of chat requests: the preview line, which start hidden, and which
 * remain once some are handled.
 */
import type { ChatRequest } from "./records";

/** Null when the request came without a message. */
export function requestPreview({ message }: ChatRequest): string | null {
  // Blank text gives "Вложение".
  return message && (message.body.trim() || "Вложение");
}

export function startsHidden({ lowTrust }: ChatRequest): boolean {
  return lowTrust;
}

export function withoutRequest(requests: readonly ChatRequest[], conversationId: string): ChatRequest[] {
  return requests.filter(({ conversation }) => conversation.id !== conversationId);
}

export function withoutHandled(
  requests: readonly ChatRequest[],
  handled: ReadonlySet<string>,
): readonly ChatRequest[] {
  // With nothing handled the same array comes back, so a comparison by reference sees no change.
  return handled.size === 0 ? requests : requests.filter(({ conversation }) => !handled.has(conversation.id));
}
