import { tellOfCandidate } from "../candidate-news";
import type { ConnectionRequest, RequestAnswer } from "../records";
import type { SwipeOutbox } from "../swipe-outbox";
import { isOutOfDate, type UnionApi } from "../union-api";
import { ANSWERED } from "./connection-lists";

import { ensureDone } from "@/shell/api/send-once";
import { confirmTap } from "@/shell/ui/haptics";

/** For the lists of requests. Another one may lie beneath, or a deck, opened before the news of a like. */
export async function answerRequest(
  unionApi: Pick<UnionApi, "respond" | "connectionRequests">,
  outbox: Pick<SwipeOutbox, "withdraw">,
  { id, user }: Pick<ConnectionRequest, "id" | "user">,
  answer: RequestAnswer,
): Promise<void> {
  if (answer === "accept") confirmTap();
  // A like that went out meanwhile would accept whom the member declines.
  await outbox.withdraw(user.id);
  const isAnswered = async () => {
    const { incoming } = await unionApi.connectionRequests();
    return incoming.some((request) => request.id === id && request.status === ANSWERED[answer]);
  };
  try {
    await ensureDone(unionApi.respond(id, answer), isAnswered);
  } catch (error) {
    // A like from the deck that was still on its way may have answered it first.
    if (!isOutOfDate(error) || !(await isAnswered().catch(() => false))) throw error;
  }
  tellOfCandidate({ kind: "answered", userId: user.id, requestId: id, answer });
}
