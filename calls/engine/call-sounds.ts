/*
 * Turns the call's state into sound. Four independent followers read the same core view: one
 * silences other audio, one rings, one holds the in-call audio and one plays the companion. None
 * calls another, and the first two remember what they last did, so a reaction that changes nothing
 * starts nothing twice.
 */
import { decideBackgroundIncomingAction, isAudioSessionLive } from "../call-rules";
import { isUnderWay } from "../call-state";
import type { RingtoneKind } from "../ringtone";
import type { CallCore } from "./call-core";
import { during } from "./engine-core";
import { ringOutsideApp } from "./server-news";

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
    // Announced on the step into a call only. Later phases of the same call keep isQuiet true and
    // don't announce again.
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
    // Hands over only a ringtone that plays in here. Being away also makes wanted null below, so
    // it stops and the next run doesn't hand over again.
    if (incoming && isAway && playing === "incoming") ringOutsideApp(core, incoming);

    const ringsHere = incoming !== null && !isAway && !phone.isRingingOutsideApp(incoming.id);
    const wanted = phase === "outgoing" ? "outgoing" : ringsHere ? "incoming" : null;
    if (wanted === playing) return;
    // The old tone has to stop before stop is replaced, or nothing could end it any more.
    stop();
    playing = wanted;
    stop = wanted ? phone.startRingtone(wanted) : () => {};
  });
}

function runInCallAudio(core: CallCore): void {
  const { phone } = core.services;
  during(
    core,
    () => {
      const { phase, call } = core.view.get().state;
      return call && isAudioSessionLive(phase) ? call.kind : null;
    },
    (kind) => {
      phone.startInCallAudio("call", kind);
      return () => phone.stopInCallAudio("call");
    },
  );
}

function playCompanion(core: CallCore): void {
  during(core, () => core.view.get().remoteStream, core.services.phone.playRemoteSound);
}
