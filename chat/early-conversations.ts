import { createChatApi } from "./chat-api";
import type { ChatConversationsReply } from "./records";

import type { SessionValue } from "@/shell/session/session-context";

type Member = Pick<SessionValue, "api" | "signInMark">;

/** For so long an answer counts as fresh. Without the event stream nothing else tells that it isn't. */
const FRESH_MS = 2000;

type EarlyAnswer = { signIn: unknown; answer: Promise<ChatConversationsReply>; cameAt: number | null };
let early: EarlyAnswer | null = null;

/** At the start, which waits for the member's own record: the list doesn't need that. */
export function askForConversations({ api, signInMark }: Member): void {
  const answer = createChatApi(api).list();
  const asked: EarlyAnswer = { signIn: signInMark(), answer, cameAt: null };
  answer.then(
    () => (asked.cameAt = performance.now()),
    () => undefined,
  );
  early = asked;
}

/** For when it may be out of date. */
export function forgetEarlyConversations(): void {
  early = null;
}

/** The early answer serves once, and only the member who asked for it. */
export async function listConversations({ api, signInMark }: Member): Promise<ChatConversationsReply> {
  const asked = early;
  early = null;
  const isFresh = asked?.cameAt == null || performance.now() - asked.cameAt < FRESH_MS;
  if (asked && asked.signIn === signInMark() && isFresh) {
    const since = performance.now();
    try {
      return await asked.answer;
    } catch (error) {
      // Who has waited long hears of it before another wait.
      if (performance.now() - since > FRESH_MS) throw error;
    }
  }
  return createChatApi(api).list();
}
