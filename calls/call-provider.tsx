/*
 * Creates the engine of the one-to-one call and publishes its state through ChatCallsContext. The
 * engine receives the phone's functions, the event stream and the stored mark when it is created;
 * later changes of the session reach it through an effect. Reading it with useStore renders the
 * provider anew when its state changes.
 */
import { useEffect, useState, type PropsWithChildren } from "react";

import { ChatCallsContext } from "./call-context";
import { callMark } from "./call-mark";
import { createChatCallsApi } from "./calls-api";
import { CallSession } from "./connection/call-session";
import { createCallEngine } from "./engine/call-engine";
import * as backgroundActions from "./outside-app/background-call-actions";
import * as nativeConnections from "./outside-app/native-connections";
import * as incomingPush from "./outside-app/ringing";
import { startRingtone } from "./ringtone";
import { useCallScreenOpener } from "./use-call-screen-opener";

import * as appState from "@/platform/app-state";
import * as nativeCalls from "@/platform/calls-native";
import * as inCallAudio from "@/platform/in-call-audio";
import { playRemoteSound } from "@/platform/remote-sound";
import { announceAudioStart } from "@/shell/audio/audio-arbiter";
import { useSession } from "@/shell/session/session-context";
import { useStore } from "@/shell/store";
import { useChatStream } from "@/shell/stream/chat-stream-context";

/**
 * The later spread wins where two modules export the same name, so the order matters.
 */
const phone = {
  ...appState,
  ...nativeCalls,
  ...nativeConnections,
  ...incomingPush,
  ...backgroundActions,
  ...inCallAudio,
  playRemoteSound,
  startRingtone,
  announceAudioStart,
};

/** Lets every screen reach the member's one-to-one call. It lives as long as the app. */
export function CallProvider({ children }: PropsWithChildren) {
  const { status, user, api, registerBeforeSignOut } = useSession();
  const stream = useChatStream();
  const openScreen = useCallScreenOpener();
  // Held in state so that renders keep the same engine and the call in it. It keeps the `stream`
  // and `openScreen` of the render that created it.
  const [engine] = useState(() =>
    createCallEngine({
      platform: nativeCalls.hasSystemCallInterface() ? "android" : "web",
      phone,
      stream,
      mark: callMark,
      createSession: (servers, role, handlers) => new CallSession(servers, role, handlers),
      openCallScreen: (id) => openScreen({ pathname: "/call/[id]", params: { id } }),
    }),
  );
  const selfId = user?.id ?? "";

  // Effects run in the order written, so on mount the engine runs before it hears of the session.
  // What `run` returns becomes the cleanup.
  useEffect(() => engine.run(), [engine]);
  useEffect(() => {
    engine.followSession({ status, selfId, server: createChatCallsApi(api) });
  }, [engine, status, selfId, api]);
  useEffect(() => registerBeforeSignOut(engine.beforeSignOut), [engine, registerBeforeSignOut]);

  return <ChatCallsContext value={useStore(engine)}>{children}</ChatCallsContext>;
}
