import type { ChatAttachmentInput, ChatMessage, ChatSendRequest, UserRef } from "../records";
import { isPendingMessage, type RoomMessages } from "../room/room-messages";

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
  /** Ends when it stands in the room, maybe long before its answer. */
  arrival: Promise<ChatMessage>;
  noteArrival: (arrived: ChatMessage) => void;
  /** The member has got it back. */
  isGivenUp: boolean;
};

/** The messages of one conversation whose answers may be lost: a room may show them all the same, now or much later. */
export type Attempts = {
  /** Looks for them in a room, and tells when one turns up that was given up. */
  watch: (messages: ReadableStore<RoomMessages>, onArrivedLate: (message: OutgoingMessage) => void) => void;
  begin: (message: OutgoingMessage, request: ChatSendRequest, held: RoomMessages) => Attempt;
  end: (attempt: Attempt, sent?: ChatMessage) => void;
  /** The one that was given up and is being sent once more. */
  takeUp: (request: ChatSendRequest) => Attempt | undefined;
};

export function createAttempts(): Attempts {
  /** The latest first: of two alike, the one that was given up is the more likely to be lost. */
  let attempts: readonly Attempt[] = [];
  /** The messages, by their ids, of which it is known that they arrived: none stands for another one alike. */
  const accountedFor = new Set<string>();

  function end(attempt: Attempt, sent = attempt.arrived): void {
    attempts = attempts.filter((other) => other !== attempt);
    if (sent) accountedFor.add(sent.id);
  }

  function lookFor(attempt: Attempt, messages: RoomMessages): boolean {
    const arrived = attempt.arrived ?? findOutcome(attempt, messages, accountedFor);
    if (!arrived) return false;
    attempt.arrived = arrived;
    accountedFor.add(arrived.id);
    attempt.noteArrival(arrived);
    return true;
  }

  return {
    watch(messages, onArrivedLate) {
      messages.subscribe(() => {
        for (const attempt of attempts) {
          if (!lookFor(attempt, messages.get()) || !attempt.isGivenUp) continue;
          end(attempt);
          onArrivedLate(attempt.message);
        }
      });
    },
    begin(message, request, held) {
      const newest = held.findLast((other) => !isPendingMessage(other));
      let noteArrival: Attempt["noteArrival"] = () => undefined;
      const arrival = new Promise<ChatMessage>((resolve) => (noteArrival = resolve));
      const after = newest?.createdAt ?? "";
      const attempt: Attempt = { message, request, after, arrival, noteArrival, isGivenUp: false };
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

function findOutcome(
  { message, request, after }: Attempt,
  messages: RoomMessages,
  accountedFor: ReadonlySet<string>,
): ChatMessage | undefined {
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
