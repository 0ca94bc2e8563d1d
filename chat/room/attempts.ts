import type { ChatAttachmentInput, ChatMessage, ChatSendRequest, UserRef } from "../records";
import { isPendingMessage, type RoomMessages } from "../room-messages";

import type { ReadableStore } from "@/shell/store";

export type OutgoingMessage = {
  author: UserRef;
  /** Without blanks around it; may be empty beside attachments. */
  body: string;
  replyTo: ChatMessage | null;
  attachments: readonly ChatAttachmentInput[];
};

/** A message that has gone out and is still without an answer. */
export type Attempt = {
  message: OutgoingMessage;
  request: ChatSendRequest;
  /** The time of the newest message held when it went out. */
  after: string;
  /** It stands in the room: its answer doesn't matter any more. */
  arrived?: ChatMessage;
  /** Called when it stands in the room, maybe long before its answer. */
  onArrival: () => void;
  /** The member has got it back. */
  isGivenUp: boolean;
};

export type Attempts = {
  begin: (message: OutgoingMessage, request: ChatSendRequest, onArrival: () => void) => Attempt;
  end: (attempt: Attempt, sent?: ChatMessage) => void;
  /** The one that was given up and is being sent once more. */
  takeUp: (request: ChatSendRequest) => Attempt | undefined;
};

/**
 * The messages, by their ids, of which it is known that they arrived. They outlive the rooms: the next one may hear
 * of them late, and must not take them for others with the same text.
 */
export const accountedFor = new Set<string>();

/** Watches the room for messages whose answers may be lost: it may show them all the same, now or much later. */
export function createAttempts(
  messages: ReadableStore<RoomMessages>,
  onArrivedLate: (message: OutgoingMessage) => void,
): Attempts {
  /** The latest first: of two alike, the one that was given up is the more likely to be lost. */
  let attempts: readonly Attempt[] = [];

  function end(attempt: Attempt, sent = attempt.arrived): void {
    attempts = attempts.filter((other) => other !== attempt);
    if (sent) accountedFor.add(sent.id);
  }

  messages.subscribe(() => {
    for (const attempt of attempts) {
      attempt.arrived ??= findOutcome(attempt, messages.get());
      if (!attempt.arrived) continue;
      accountedFor.add(attempt.arrived.id);
      attempt.onArrival();
      if (!attempt.isGivenUp) continue;
      end(attempt);
      onArrivedLate(attempt.message);
    }
  });

  return {
    begin(message, request, onArrival) {
      const newest = messages.get().findLast((held) => !isPendingMessage(held));
      const attempt = { message, request, after: newest?.createdAt ?? "", onArrival, isGivenUp: false };
      attempts = [attempt, ...attempts];
      return attempt;
    },
    end,
    takeUp(request) {
      const former = attempts.find((attempt) => attempt.isGivenUp && isAlike(attempt.request, request));
      // What the member got back is on its way again: should it turn up, another copy of it is not to be taken away.
      if (former) former.isGivenUp = false;
      return former;
    },
  };
}

function findOutcome({ message, request, after }: Attempt, messages: RoomMessages): ChatMessage | undefined {
  const before = messages.findLastIndex((held) => !isPendingMessage(held) && held.createdAt <= after);
  return messages
    .slice(before + 1)
    .find(
      (held) =>
        held.author.id === message.author.id &&
        !isPendingMessage(held) &&
        !accountedFor.has(held.id) &&
        held.body === message.body &&
        held.replyTo?.id === request.replyToId &&
        isAlike(held.attachments.map(traitsOf), message.attachments.map(traitsOf)),
    );
}

/** The server may serve a file at another address than the one it was attached with. */
const traitsOf = ({ kind, sizeBytes }: { kind: string; sizeBytes?: number | null }) => [kind, sizeBytes];

const isAlike = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other);
