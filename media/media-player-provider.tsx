/*
 * Holds one media engine for the app and hands its operations and state down by context. The
 * session supplies the portal's API and the token check when the engine is made. From then on
 * effects drive the engine: the call state goes in whenever it changes, and a sign-out or an
 * unmount stops it. State comes back through the store subscription and renders the consumers
 * anew.
 */
import { useEffect, useState, useSyncExternalStore, type PropsWithChildren } from "react";

import { ensurePlaybackAudioMode } from "./audio-modes";
import { isCallBusy } from "./call-busy";
import { createMediaApi } from "./media-api";
import { createMediaEngine, type MediaEngine } from "./media-engine";
import { MediaPlayerContext } from "./media-player-context";
import { ensurePlaybackChannel } from "./playback-channel";

import { useChatCalls } from "@/calls/call-context";
import { isPhoneRinging } from "@/calls/outside-app/native-connections";
import { useGroupCalls } from "@/group-calls/group-call-context";
import { createAudioPlayer } from "@/platform/audio-player";
import { subscribeToNativeConnections } from "@/platform/calls-native";
import { announceAudioStart, onYield } from "@/shell/audio/audio-arbiter";
import { useSession, type SessionValue } from "@/shell/session/session-context";
import { useStore } from "@/shell/store";

const STATUS_INTERVAL_MS = 500;

/** Gives every screen the one player, which outlives them all. */
export function MediaPlayerProvider({ children }: PropsWithChildren) {
  const session = useSession();
  // The lazy initializer keeps one engine across renders. It holds the session value of the first
  // render; later ones don't reach it.
  const [engine] = useState(() => openEngine(session));
  const state = useStore(engine);
  const phoneRings = useSyncExternalStore(subscribeToNativeConnections, isPhoneRinging);
  const inCall = isCallBusy(useChatCalls()?.state.phase, useGroupCalls()?.state.phase);
  // Ringing seen by the phone counts even while neither chat nor group calls report a phase.
  const callBusy = phoneRings || inCall;
  const isSigned = session.status === "signed";

  useEffect(() => engine.setCallBusy(callBusy), [engine, callBusy]);
  useEffect(() => {
    if (!isSigned) engine.stop();
  }, [engine, isSigned]);
  useEffect(() => () => engine.stop(), [engine]);

  // The spread takes own properties only, so the operations must be such.
  return <MediaPlayerContext value={{ ...engine, state, callBusy }}>{children}</MediaPlayerContext>;
}

function openEngine({ api, getAccessToken }: SessionValue): MediaEngine {
  const { streamUrl, heartbeat, stopListening } = createMediaApi(api);
  /** What was listened to is the member's own: after a sign-out there is nobody to report it for. */
  const ifSigned = async (report: () => Promise<void>) => {
    // The token is asked for at each report, so one that comes due after a sign-out ends quietly
    // without a request.
    if (getAccessToken() !== null) await report();
  };
  return createMediaEngine({
    createPlayer: (onStatus) => createAudioPlayer(onStatus, STATUS_INTERVAL_MS),
    api: {
      streamUrl,
      heartbeat: (listening) => ifSigned(() => heartbeat(listening)),
      stopListening: () => ifSigned(stopListening),
    },
    ensureAudioMode: ensurePlaybackAudioMode,
    ensureChannel: ensurePlaybackChannel,
    announce: announceAudioStart,
    onYield,
    now: Date.now,
  });
}
