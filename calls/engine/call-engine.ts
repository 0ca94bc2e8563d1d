import type { ChatCallsOperations, ChatCallsValue } from "../call-context";
import { readCallEvent } from "../call-records";
import { PendingCallAnswer, shouldEndCallOnSessionChange } from "../call-rules";
import type { ChatCallsApi } from "../calls-api";
import { createCallAnswering } from "./answer-call";
import { createCallCore } from "./call-core";
import { followNetwork, repairConnection, sendWhatIsWanted, watchRelay } from "./call-media-control";
import { createNativeCallActions, mirrorCallOutsideApp } from "./call-outside-app";
import type { CallServices } from "./call-services";
import { playCallSounds } from "./call-sounds";
import { askAfterCall, askWhileWaiting, closeUnusedLine, holdStreamOpen, markCall } from "./call-upkeep";
import { createCallConnecting } from "./connect-call";
import { createCallEnding } from "./end-call";
import { createCallPlacing } from "./place-call";
import { createServerNews } from "./server-news";
import { clearAfterwards, openCallScreenOnce } from "./show-call";
import { createCallSync } from "./sync-call";

import type { SessionStatus } from "@/shell/session/session-context";
import { createStore, type ReadableStore } from "@/shell/store";
import type { ChatStreamEvent } from "@/shell/stream/chat-stream-context";

export type CallSessionState = {
  status: SessionStatus;
  /** Empty while the member's own record has not come yet. */
  selfId: string;
  server: ChatCallsApi;
};

export type CallEngine = ReadableStore<ChatCallsValue> & {
  /** Follows the server and the phone until the result is called. */
  run(): () => void;
  followSession(session: CallSessionState): void;
  /** Leaves the call. Done when the server knows. */
  beforeSignOut(): Promise<void>;
};

/** The one-to-one calls of this device, one at a time. */
export function createCallEngine(services: CallServices): CallEngine {
  const { phone, stream } = services;
  const core = createCallCore(services);
  const pendingAnswer = new PendingCallAnswer();
  let status: SessionStatus = "loading";

  const ending = createCallEnding(core);
  const accept = createCallAnswering(core, ending);
  const news = createServerNews(core, ending);
  const placing = createCallPlacing(core, ending, news);
  const { sync, stopAsking } = createCallSync(core, ending, news, pendingAnswer);

  closeUnusedLine(core);
  markCall(core);
  holdStreamOpen(core);
  const listenToPhone = createNativeCallActions(core, ending, { accept, sync, pendingAnswer });
  const catchUp = createCallConnecting(core, ending);
  sendWhatIsWanted(core);
  const onTransport = followNetwork(core);
  repairConnection(core);
  watchRelay(core);
  playCallSounds(core);
  mirrorCallOutsideApp(core);
  const reportCallScreenMounted = openCallScreenOnce(core);
  askWhileWaiting(core, ending, pendingAnswer, sync);
  askAfterCall(core, sync);
  clearAfterwards(core);

  const hangUp = () => void ending.hangUp("hangup");
  const operations: ChatCallsOperations = {
    reportCallScreenMounted,
    start: (conversationId, kind) => void placing.start(conversationId, kind),
    accept: () => void accept(),
    decline: hangUp,
    hangUp,
    toggleMute: () => core.dispatch({ type: "toggle-mute" }),
    toggleCamera: () => core.dispatch({ type: "toggle-camera" }),
    switchCamera: () => void switchCamera(),
    dismiss() {
      if (core.view.get().state.phase === "ended") core.dispatch({ type: "reset" });
    },
  };
  const value = createStore<ChatCallsValue>({ ...core.view.get(), ...operations });
  core.view.subscribe(() => value.set({ ...core.view.get(), ...operations }));

  async function switchCamera(): Promise<void> {
    const connection = core.line()?.connection;
    await connection?.switchCamera();
    if (connection && connection === core.line()?.connection) {
      core.change({ cameraFacing: connection.getCameraFacing() });
    }
  }

  function resync(): void {
    void sync();
    void catchUp();
  }

  function onStreamEvent(event: ChatStreamEvent): void {
    const callEvent = core.member() && readCallEvent(event);
    if (callEvent) news.onEvent(callEvent);
  }

  return {
    get: value.get,
    subscribe: value.subscribe,
    run() {
      const stops = [
        stream.subscribe(onStreamEvent),
        stream.onResync(resync),
        stream.onFirstOpen(resync),
        phone.onAppPhaseChange(core.setAppPhase),
        phone.onCallNewsByPush(sync),
        phone.subscribeToNetworkTransportChanges(onTransport),
        phone.subscribeToPipModeChanges((pipActive) => core.change({ pipActive })),
        listenToPhone(),
      ];
      // The app may have come to the front since the engine was made.
      core.setAppPhase(phone.currentAppPhase());
      return () => {
        for (const stop of stops) stop();
        ending.forget();
        core.dispatch({ type: "reset" });
        stopAsking();
      };
    },
    followSession({ status: next, selfId, server }) {
      const previous = status;
      status = next;
      if (previous === "signed" && next !== "signed") {
        // With the sign-in gone, the server takes no word from here any more.
        ending.forget();
        stopAsking();
        pendingAnswer.clear();
        void placing.cancel();
        const { phase } = core.view.get().state;
        if (shouldEndCallOnSessionChange(previous, next, phase)) core.dispatch({ type: "reset" });
      }
      if (next === "guest") services.mark.set(null);
      core.setMember(next === "signed" && selfId !== "" ? { selfId, server } : null);
      void sync();
    },
    async beforeSignOut() {
      pendingAnswer.clear();
      await Promise.all([placing.cancel(), ending.hangUp("hangup")]);
    },
  };
}
