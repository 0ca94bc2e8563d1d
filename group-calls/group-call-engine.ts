import { askWhileSilent } from "./engine/ask-while-silent";
import { createCameraButtons } from "./engine/camera";
import { createGroupCallEntering } from "./engine/enter-call";
import { createGroupCallCore } from "./engine/group-call-core";
import type { GroupCallMember, GroupCallServices } from "./engine/group-call-services";
import { sendHeartbeats } from "./engine/heartbeats";
import { createGroupCallLeaving } from "./engine/leave-call";
import { createLiveCalls } from "./engine/live-calls";
import { followMute } from "./engine/microphone";
import { sendOutgoingVideo } from "./engine/outgoing-video";
import { keepPeers } from "./engine/peers";
import { occupyPhone } from "./engine/phone-upkeep";
import { createSeatRequests } from "./engine/seat-requests";
import { createGroupCallNews } from "./engine/server-news";
import { createScreenSharing } from "./engine/share-screen";
import { clearUnseenError, describeVideo } from "./engine/show-call";
import { takeSignals } from "./engine/signals";
import { markSpeaking } from "./engine/speaking-members";
import { fitVideoEncoding } from "./engine/video-encoding";
import type { GroupCallsOperations, GroupCallsValue } from "./group-call-context";
import { readGroupCallEvent } from "./group-call-records";

import type { AppPhase } from "@/platform/app-state";
import type { SessionStatus } from "@/shell/session/session-context";
import { createStore, type ReadableStore } from "@/shell/store";
import type { ChatStreamEvent } from "@/shell/stream/chat-stream-context";

export type GroupCallSession = GroupCallMember & { status: SessionStatus };

export type GroupCallEngine = ReadableStore<GroupCallsValue> & {
  /** Follows the server and the phone until the result is called. */
  run(): () => void;
  /** `selfId` is empty while the member's own record has not come yet. */
  followSession(session: GroupCallSession): void;
  /** Whether the member takes part in a one-to-one call here: one microphone never goes into two talks. */
  followOtherCall(takesPart: boolean): void;
  /** Leaves the call. Done when the server knows. */
  beforeSignOut(): Promise<void>;
};

/** The group call that this device takes part in, one at a time. */
export function createGroupCallEngine(services: GroupCallServices): GroupCallEngine {
  const { phone, stream, mark } = services;
  const core = createGroupCallCore(services);
  let talksElsewhere = false;

  const seats = createSeatRequests();
  const leave = createGroupCallLeaving(core, seats);
  const entering = createGroupCallEntering(core, seats, () => talksElsewhere);
  const news = createGroupCallNews(core);
  const liveCalls = createLiveCalls(core);

  occupyPhone(core);
  const answerPeer = keepPeers(core);
  const signals = takeSignals(core, answerPeer);
  const tellMute = followMute(core);
  sendOutgoingVideo(core);
  const onTransport = fitVideoEncoding(core);
  markSpeaking(core);
  const camera = createCameraButtons(core);
  const screen = createScreenSharing(core);
  const heartbeats = sendHeartbeats(core, news, (stay) => {
    screen.clearStaleFlag(stay);
    tellMute(stay);
    // The event stream may have broken unnoticed, and with it the news of a camera.
    signals.catchUp();
  });
  askWhileSilent(core, askAnew);
  clearUnseenError(core);

  const operations: Omit<GroupCallsOperations, "watchConversation"> = {
    callInConversation: (conversationId) => core.view.get().liveCalls[conversationId] ?? null,
    startOrJoin: entering.startOrJoin,
    join: entering.join,
    leave,
    toggleMute: () => core.dispatch({ type: "toggle-mute" }),
    toggleCamera: camera.toggle,
    switchCamera: () => void camera.turn(),
    toggleScreenShare: screen.toggle,
    clearActionError: () => core.dispatch({ type: "clear-action-error" }),
    reportScreenMounted: (screenVisible) => core.change({ screenVisible }),
    dismiss() {
      if (core.view.get().state.phase === "ended") core.dispatch({ type: "reset" });
    },
    videoDiagnostics: () => describeVideo(core),
  };
  /** A new one for each sign-in: whoever watches a conversation asks again then. */
  let watchConversation = (_conversationId: string) => {};
  const compose = (): GroupCallsValue => ({ ...core.view.get(), ...operations, watchConversation });
  const value = createStore(compose());
  core.view.subscribe(() => value.set(compose()));

  function onStreamEvent(streamEvent: ChatStreamEvent): void {
    const event = core.member() && readGroupCallEvent(streamEvent);
    if (!event) return;
    if (!("call" in event)) return signals.receive(event.callId, event);
    liveCalls.note(event.call);
    news.onEvent(event);
  }

  function askAnew(): void {
    // First the record: it tells whose signals are still good.
    void heartbeats.askAnew();
    signals.catchUp();
  }

  function resync(): void {
    askAnew();
    liveCalls.refresh();
    void entering.comeBack();
  }

  function onAppPhase(phase: AppPhase): void {
    core.setAppPhase(phase);
    if (phase !== "active") return;
    void heartbeats.beatNow();
    signals.catchUp();
  }

  return {
    get: value.get,
    subscribe: value.subscribe,
    run() {
      const stops = [
        stream.subscribe(onStreamEvent),
        stream.onResync(resync),
        stream.onFirstOpen(resync),
        phone.onAppPhaseChange(onAppPhase),
        phone.subscribeToNetworkTransportChanges(onTransport),
        phone.subscribeToPipModeChanges((pipActive) => core.change({ pipActive })),
      ];
      // The app may have come to the front since the engine was made.
      core.setAppPhase(phone.currentAppPhase());
      return () => {
        for (const stop of stops) stop();
        void leave();
        core.dispatch({ type: "reset" });
      };
    },
    followSession({ status, ...member }) {
      if (status !== "signed") core.dispatch({ type: "reset" });
      if (status === "guest") {
        mark.set(null);
        liveCalls.forget();
      }
      watchConversation = (conversationId) => void liveCalls.watch(conversationId);
      core.setMember(status === "signed" && member.selfId !== "" ? member : null);
      value.set(compose());
      void entering.comeBack();
    },
    followOtherCall(takesPart) {
      talksElsewhere = takesPart;
      if (takesPart) void leave();
    },
    async beforeSignOut() {
      await leave();
      await seats.settled();
    },
  };
}
