import type { GroupCallCore } from "./group-call-core";
import type { GroupCallStay } from "./group-stay";

/**
 * Turns the microphone off and on as the member wants it, and lets the others see that. The result tells them anew
 * where the server has not heard of it.
 */
export function followMute(core: GroupCallCore): (stay: GroupCallStay) => void {
  let told: { stay: GroupCallStay; muted: boolean } | null = null;

  function tell(stay: GroupCallStay, muted: boolean): void {
    told = { stay, muted };
    stay.tell((callId) => stay.member.server.setMuted(callId, muted));
  }

  core.react(() => {
    const stay = core.stay();
    const { muted, phase } = core.view.get().state;
    for (const track of stay?.microphone?.getAudioTracks() ?? []) track.enabled = !muted;
    if (!stay || phase !== "active") return;
    // Everybody comes in with the microphone on.
    if (muted !== (told?.stay === stay ? told.muted : false)) tell(stay, muted);
  });

  return (stay) => {
    const { call, muted } = core.view.get().state;
    const own = call?.participants.find(({ user }) => user.id === stay.member.selfId);
    if (own && own.muted !== muted) tell(stay, muted);
  };
}
