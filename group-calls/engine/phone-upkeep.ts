import { camerasOn } from "../group-call-view";
import type { GroupCallCore } from "./group-call-core";

import { during } from "@/calls/engine/engine-core";

/** Stands outside the app for a call that the server still has to name. */
const JOINING = "joining";

/** What the phone does for a group call, from the press that leads into it until its end. */
export function occupyPhone(core: GroupCallCore): void {
  const { phone, stream, mark } = core.services;

  // Music and voice messages fall silent.
  during(core, core.stay, () => {
    phone.announceAudioStart("ringtone");
    return () => {};
  });
  // In the background too: those who join there have to be heard.
  during(core, core.stay, () => stream.keepOpen());
  // Already before the call stands: a phone that is put away meanwhile would grant neither timers nor microphone.
  during(core, core.stay, () => {
    phone.startGroupCallKeepAlive(JOINING);
    return phone.stopGroupCallKeepAlive;
  });
  during(
    core,
    () => core.stay()?.microphone ?? null,
    () => {
      // From now on with the microphone, which the member may have allowed only now.
      phone.startGroupCallKeepAlive(core.stay()?.callId ?? JOINING);
      return () => {};
    },
  );
  // From the first picture that the member can see, nobody listens at the ear any more.
  let isLoud = false;
  during(
    core,
    () => {
      const { state, screenVisible } = core.view.get();
      isLoud = camerasOn(state.call) > 0 && (isLoud || screenVisible);
      return core.stay()?.microphone ? (isLoud ? "video" : "audio") : null;
    },
    (kind) => {
      phone.startInCallAudio("group-call", kind);
      return () => phone.stopInCallAudio("group-call");
    },
  );
  // One of the app's former run stays until there is a new one.
  let marked = "";
  core.react(() => {
    const callId = core.stay()?.callId ?? null;
    const { muted } = core.view.get().state;
    const subject = callId === null ? "" : `${callId} ${muted}`;
    if (subject === marked) return;
    marked = subject;
    mark.set(callId === null ? null : { callId, lastSeq: 0, muted });
  });
  during(
    core,
    () => {
      const { state, screenVisible, cameraOn } = core.view.get();
      return (state.phase === "active" && screenVisible && cameraOn) || null;
    },
    () => {
      phone.setPipEligible(true);
      return () => phone.setPipEligible(false);
    },
  );
}
