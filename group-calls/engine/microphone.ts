import type { GroupCallCore } from "./group-call-core";
import type { GroupCallStay } from "./group-stay";

/** Turns the microphone off and on as the member wants it, and lets the others see that. */
export function followMute(core: GroupCallCore): void {
  let told: { stay: GroupCallStay; muted: boolean } | null = null;
  core.react(() => {
    const stay = core.stay();
    const { muted, phase } = core.view.get().state;
    for (const track of stay?.microphone?.getAudioTracks() ?? []) track.enabled = !muted;
    if (!stay || phase !== "active") return;
    // Everybody comes in with the microphone on.
    if (muted === (told?.stay === stay ? told.muted : false)) return;
    told = { stay, muted };
    stay.tell((callId) => stay.member.server.setMuted(callId, muted));
  });
}
