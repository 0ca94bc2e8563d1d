import type { GroupCallsView } from "./group-call-context";
import type { GroupCallParticipant } from "./group-call-records";
import { peerStateLabel } from "./group-call-state";

/** What the member's phone knows of somebody in the call. */
export type CallPerson = {
  participant: GroupCallParticipant;
  isSelf: boolean;
  muted: boolean;
  speaking: boolean;
  /** What is wrong with the connection to them. */
  statusLine: string | null;
};

export function callPeople({ state, selfId }: Pick<GroupCallsView, "state" | "selfId">): CallPerson[] {
  return (state.call?.participants ?? []).map((participant) => {
    const { id } = participant.user;
    const isSelf = id === selfId;
    return {
      participant,
      isSelf,
      muted: isSelf ? state.muted : participant.muted,
      speaking: state.speaking.includes(id),
      statusLine: isSelf ? null : peerStateLabel(state.peerStates[id]),
    };
  });
}

/** What a screen reader says of somebody in the call, and of their picture where one is shown. */
export function participantAccessibilityLabel(
  { participant, isSelf, muted, speaking, statusLine }: CallPerson,
  picture: { screen: boolean; cameraOff: boolean } = { screen: false, cameraOff: false },
): string {
  const { name } = participant.user;
  return [
    isSelf ? `${name} (вы)` : name,
    participant.host && "хозяин звонка",
    picture.screen ? "показывает экран" : picture.cameraOff && "камера выключена",
    muted && "микрофон выключен",
    speaking && "говорит",
    statusLine,
  ]
    .filter(Boolean)
    .join(", ");
}
