import { createChatApi } from "./chat-api";
import type { ChatConversationsReply } from "./records";

import type { SessionValue } from "@/shell/session/session-context";

type Member = Pick<SessionValue, "api" | "signInMark">;

let early: { signIn: unknown; answer: Promise<ChatConversationsReply> } | null = null;

/** At the start, which waits for the member's own record: the list doesn't need that. */
export function askForConversations({ api, signInMark }: Member): void {
  const answer = createChatApi(api).list();
  answer.catch(() => undefined);
  early = { signIn: signInMark(), answer };
}

/** For when it may be out of date. */
export function forgetEarlyConversations(): void {
  early = null;
}

/** The early answer serves once, and only the member who asked for it. */
export async function listConversations({ api, signInMark }: Member): Promise<ChatConversationsReply> {
  const asked = early;
  early = null;
  const answer = asked?.signIn === signInMark() ? await asked?.answer.catch(() => null) : null;
  return answer ?? createChatApi(api).list();
}
