import { useEffect, useState, type PropsWithChildren } from "react";

import { GroupCallsContext } from "./group-call-context";
import { createGroupCallEngine } from "./group-call-engine";
import { canShareScreen } from "./group-call-view";
import { createGroupCallsApi } from "./group-calls-api";
import { GroupPeerLink } from "./group-peer-link";

import { useChatCalls } from "@/calls/call-context";
import { groupCallMark } from "@/calls/call-mark";
import { takesPart } from "@/calls/call-state";
import { createChatCallsApi } from "@/calls/calls-api";
import { captureCamera, captureLocalMedia } from "@/calls/connection/local-media";
import { useCallScreenOpener } from "@/calls/use-call-screen-opener";
import * as appState from "@/platform/app-state";
import * as nativeCalls from "@/platform/calls-native";
import * as inCallAudio from "@/platform/in-call-audio";
import { canCaptureScreen, captureScreen, releaseStream, turnCamera } from "@/platform/webrtc";
import { announceAudioStart } from "@/shell/audio/audio-arbiter";
import { useSession } from "@/shell/session/session-context";
import { useStore } from "@/shell/store";
import { useChatStream } from "@/shell/stream/chat-stream-context";

const media = {
  captureMicrophone: () => captureLocalMedia(false),
  captureCamera,
  captureScreen,
  releaseStream,
  turnCamera,
};

/** Lets every screen reach the member's group call. It lives as long as the app. */
export function GroupCallProvider({ children }: PropsWithChildren) {
  const { status, user, api, registerBeforeSignOut } = useSession();
  const stream = useChatStream();
  const oneToOne = useChatCalls();
  const openScreen = useCallScreenOpener();
  const [engine] = useState(() =>
    createGroupCallEngine({
      platform: nativeCalls.hasSystemCallInterface() ? "android" : "web",
      screenSupported: canCaptureScreen(canShareScreen),
      phone: { ...appState, ...nativeCalls, ...inCallAudio, announceAudioStart },
      media,
      stream,
      mark: groupCallMark,
      createLink: (...link) => new GroupPeerLink(...link),
      openCallScreen: (id) => openScreen({ pathname: "/group-call/[id]", params: { id } }),
    }),
  );
  const selfId = user?.id ?? "";
  const talksElsewhere = oneToOne !== null && takesPart(oneToOne.state);

  useEffect(() => engine.run(), [engine]);
  useEffect(() => {
    const { iceServers } = createChatCallsApi(api);
    engine.followSession({ status, selfId, server: createGroupCallsApi(api), iceServers });
  }, [engine, status, selfId, api]);
  useEffect(() => engine.followOtherCall(talksElsewhere), [engine, talksElsewhere]);
  useEffect(() => registerBeforeSignOut(engine.beforeSignOut), [engine, registerBeforeSignOut]);

  return <GroupCallsContext value={useStore(engine)}>{children}</GroupCallsContext>;
}
