/*
 * Builds the calls that run from the start, by looking through the stored messages for cards whose
 * source id has a list of people. The conversation and the message are passed on as they are, so a
 * later end of the call updates that same card.
 */
import type { ConversationStore } from "../chat/conversation-store";
import { SignalBox } from "../calls/signal-box";
import { newSeat, type Seat, type StoredGroupCall } from "./group-call-actions";

const CAMERA = { video: true };
const SCREEN = { video: true, screen: true };
const MUTED = { muted: true };

/** Who is in the call that a card tells of. The first one has started it. */
const CALLS: Record<string, [userId: string, state: Partial<Seat>][]> = {
  "group-call-live": [["member-5", {}]],
  "group-call-conference": [["member-13", {}]],
  "group-call-screen": [
    ["member-1", CAMERA],
    ["member-2", SCREEN],
    ["member-3", { ...CAMERA, ...MUTED }],
  ],
  "group-call-full": [
    ["member-9", CAMERA],
    ["member-10", MUTED],
    ["member-11", CAMERA],
    ["member-12", CAMERA],
  ],
};
/**
 * Steps the joining times: the first member joins when the message was written, the fourth 60
 * seconds later.
 */
const BETWEEN_MS = 20_000;

export function seedGroupCalls(conversations: ConversationStore): StoredGroupCall[] {
  return conversations.all().flatMap((conversation) =>
    conversation.messages.flatMap((note): StoredGroupCall[] => {
      const id = note.attachments[0]?.sourceId ?? "";
      const people = CALLS[id];
      if (!people) return [];
      const startedAt = Date.parse(note.createdAt);
      // The first in the list becomes host. The state is spread last, so that it overrides the
      // defaults of a new seat.
      const seats = people.map(([userId, state], index): [string, Seat] => [
        userId,
        { ...newSeat(index === 0, startedAt + index * BETWEEN_MS), ...state },
      ]);
      return [
        {
          id,
          conversation,
          note,
          startedAt: note.createdAt,
          isLive: true,
          seats: new Map(seats),
          guests: new Set(people.map(([userId]) => userId)),
          signals: new SignalBox(),
        },
      ];
    }),
  );
}
