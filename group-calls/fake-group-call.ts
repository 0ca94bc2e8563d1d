import type { GroupCall, GroupCallParticipant } from "./group-call-records";

type Change = Partial<GroupCallParticipant>;

/** A live call of those members, who joined one second after the other; each is named after the id. */
export function fakeGroupCall(
  members: readonly string[] | Readonly<Record<string, Change>>,
  changes: Partial<GroupCall> = {},
): GroupCall {
  const entries: [string, Change][] = Array.isArray(members)
    ? members.map((id) => [id, {}])
    : Object.entries(members);
  return {
    id: "call",
    conversationId: "family",
    status: "live",
    participants: entries.map(([id, change], index) => ({
      user: { id, name: id, avatarUrl: null },
      joinedAt: new Date(Date.UTC(2026, 0, 1, 10, 0, index)).toISOString(),
      muted: false,
      video: false,
      screen: false,
      host: index === 0,
      ...change,
    })),
    maxParticipants: 4,
    maxVideoParticipants: 3,
    ...changes,
  };
}
