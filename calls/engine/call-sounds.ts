import { decideBackgroundIncomingAction, isAudioSessionLive } from "../call-rules";
import { isUnderWay } from "../call-state";
import type { RingtoneKind } from "../ringtone";
import type { CallCore } from "./call-core";
import { ringOutsideApp } from "./server-news";

import type { CallMediaStream } from "@/platform/webrtc-types";

/** Everything that is heard of a call. */
export function playCallSounds(core: CallCore): void {
  hushOthers(core);
  ring(core);
  runInCallAudio(core);
  playCompanion(core);
}

/** Music and voice messages fall silent for every call, also for one that rings outside the app. */
function hushOthers(core: CallCore): void {
  let isQuiet = false;
  core.react(() => {
    const wantsQuiet = isUnderWay(core.view.get().state.phase);
    if (wantsQuiet && !isQuiet) core.services.phone.announceAudioStart("ringtone");
    isQuiet = wantsQuiet;
  });
}

/** The phone rings in one place at a time: outside the app or inside it. */
function ring(core: CallCore): void {
  const { phone, platform } = core.services;
  let playing: RingtoneKind | null = null;
  let stop = () => {};

  core.react(() => {
    const { phase, call, answeringHere } = core.view.get().state;
    const incoming = phase === "incoming" && !answeringHere ? call : null;
    const isAway = core.appPhase() === "background" && decideBackgroundIncomingAction(platform) === "native";
    if (incoming && isAway && playing === "incoming") ringOutsideApp(core, incoming);

    const ringsHere = incoming !== null && !isAway && !phone.isRingingOutsideApp(incoming.id);
    const wanted = phase === "outgoing" ? "outgoing" : ringsHere ? "incoming" : null;
    if (wanted === playing) return;
    stop();
    playing = wanted;
    stop = wanted ? phone.startRingtone(wanted) : () => {};
  });
}

function runInCallAudio(core: CallCore): void {
  const { phone } = core.services;
  let isOn = false;
  core.react(() => {
    const { phase, call } = core.view.get().state;
    const isWanted = call !== null && isAudioSessionLive(phase);
    if (isWanted === isOn) return;
    isOn = isWanted;
    if (isWanted) phone.startInCallAudio("call", call.kind);
    else phone.stopInCallAudio("call");
  });
}

function playCompanion(core: CallCore): void {
  let heard: CallMediaStream | null = null;
  let stop = () => {};
  core.react(() => {
    const { remoteStream } = core.view.get();
    if (remoteStream === heard) return;
    stop();
    heard = remoteStream;
    stop = remoteStream ? core.services.phone.playRemoteSound(remoteStream) : () => {};
  });
}
