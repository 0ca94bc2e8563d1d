import type { ChatApi } from "../chat-api";
import type { ChatMessage, ChatSendRequest } from "../records";
import type { ChatRoom } from "../room/chat-room";
import { buildPendingMessage, newLocalId, olderPageCursor, replyQuoteOf } from "../room/room-messages";
import { inMessages, withEvent } from "../room/room-state";
import type { Attempt, OutgoingMessage } from "./attempts";
import { buildSendRequest } from "./composer-rules";
import type { Delivery, Outbox } from "./outbox";
import { sendInTurn } from "./send-in-turn";

import { FormerMemberError } from "@/shell/api/api-client";
import { isRefusal } from "@/shell/api/refusal";
import { LOOK_LIMIT_MS } from "@/shell/api/send-once";
import { settleWithin } from "@/shell/settle-within";

const PAGES_SEARCHED = 10;

type Services = Pick<Outbox, "attempts" | "underWay"> & {
  room: ChatRoom;
  api: ChatApi;
  /** Changes with every sign-in: what waits is not sent in the name of the next member. */
  signInMark: () => unknown;
  /** A message that had failed turned up in the room. */
  onArrivedLate: (message: OutgoingMessage) => void;
};

/**
 * The way of the member's messages to the server; fails with what kept one from getting there. When an answer is
 * lost, the message is looked for before it counts as failed, and again before the same is sent once more.
 */
export function createDelivery({ room, api, attempts, underWay, signInMark, onArrivedLate }: Services) {
  const { conversationId } = room;
  attempts.watch(room.messages, onArrivedLate);
  // The member may have left the room while they were on their way.
  for (const delivery of underWay) show(delivery).catch(() => undefined);

  /** Its copy stands in the room until its outcome is known. */
  function show({ copy, sent }: Delivery): Promise<ChatMessage> {
    return room.act({
      preview: inMessages((messages) => [...messages, copy]),
      request: () => sent,
      answer: (message) => withEvent({ type: "message.created", conversationId, message }),
    });
  }

  async function post(message: OutgoingMessage, request: ChatSendRequest): Promise<ChatMessage> {
    const attempt = attempts.begin(message, request, room.messages.get());
    try {
      const sent = await Promise.race([api.send(conversationId, request), attempt.arrival]);
      attempts.end(attempt, sent);
      return sent;
    } catch (error) {
      if (isRefusal(error)) {
        attempts.end(attempt);
        throw error;
      }
      await settleWithin(Promise.race([room.load(), attempt.arrival]), LOOK_LIMIT_MS);
      attempt.isGivenUp = !attempt.arrived;
      if (!attempt.arrived) throw error;
      attempts.end(attempt);
      return attempt.arrived;
    }
  }

  /** While the room can't be loaded, nobody knows whether the message would stand there twice. */
  async function findArrived(attempt: Attempt): Promise<ChatMessage | undefined> {
    if (!attempt.arrived) await Promise.race([room.load(), attempt.arrival]);
    const failure = room.failure.get();
    if (!attempt.arrived && failure) {
      attempt.isGivenUp = true;
      throw new Error(failure.message);
    }
    if (!attempt.arrived) await searchFurtherBack(attempt);
    attempts.end(attempt);
    return attempt.arrived;
  }

  /** Much may have been written since it went out, and a load brings only the latest. */
  async function searchFurtherBack(attempt: Attempt): Promise<void> {
    const oldest = () => olderPageCursor(room.messages.get()) ?? "";
    for (let pages = 0; pages < PAGES_SEARCHED && !attempt.arrived && oldest() > attempt.after; pages++) {
      const before = oldest();
      await room.loadOlder();
      if (oldest() === before) return;
    }
  }

  return async function deliver(message: OutgoingMessage): Promise<void> {
    const { author, body, replyTo, attachments } = message;
    const request = buildSendRequest({ body, replyToId: replyTo?.id, attachments });
    if (!request) return;
    const signIn = signInMark();
    const former = attempts.takeUp(request);
    const copy = buildPendingMessage({
      seed: newLocalId(),
      conversationId,
      author,
      body,
      now: new Date(),
      attachments,
      replyTo: replyTo && replyQuoteOf(replyTo),
    });
    const sent = sendInTurn(`${author.id} ${conversationId}`, async () => {
      const arrived = former && (await findArrived(former));
      if (arrived) return arrived;
      if (signInMark() !== signIn) throw new FormerMemberError();
      return post(message, request);
    }).catch((error: unknown) => {
      // They may have signed out while it was looked for.
      throw signInMark() === signIn ? error : new FormerMemberError();
    });
    const delivery = { copy, sent };
    underWay.add(delivery);
    await show(delivery).finally(() => underWay.delete(delivery));
  };
}
