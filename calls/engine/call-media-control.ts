import { isTalking, roleIn } from "../call-state";
import { videoEncodingFor } from "../connection/call-media";
import {
  buildMediaSignal,
  reconnectRestored,
  shouldAnnounceMedia,
  shouldRestartIceOnNetworkChange,
} from "../connection/signalling";
import type { CallCore } from "./call-core";
import type { CallLine } from "./call-line";
import { during } from "./engine-core";

import type { NetworkTransport } from "@/platform/calls-native";
import type { CallMediaStream } from "@/platform/webrtc-types";

/** Turns microphone and camera on and off, and tells the other side whether there is a picture to wait for. */
export function sendWhatIsWanted(core: CallCore): void {
  let steered: CallLine | null = null;
  let announced: boolean | null = null;
  let wasReconnecting = false;

  core.react(() => {
    const { state, localStream, sendingVideo } = core.view.get();
    const line = core.line();
    if (line !== steered || reconnectRestored(wasReconnecting, state.reconnecting)) announced = null;
    steered = line;
    wasReconnecting = state.reconnecting;
    if (!line?.connection || !localStream) return;

    line.connection.setMuted(state.muted);
    line.connection.setCameraOff(!sendingVideo);
    // A picture is taken for granted: that news can wait until the connection stands.
    const isDue = state.phase === "active" || (isTalking(state.phase) && !sendingVideo);
    if (!isDue || !line.connection.hasVideoTrack() || !shouldAnnounceMedia(announced, sendingVideo)) return;
    announced = sendingVideo;
    line.send(buildMediaSignal(sendingVideo));
  });
}

/** Fits the picture to the network, and looks for a new way when that changes. The result takes its reports. */
export function followNetwork(core: CallCore): (transport: NetworkTransport) => void {
  let transport: NetworkTransport | null = null;
  let lastRestartAt: number | null = null;
  let fitted: CallMediaStream | null = null;

  function fitPicture(): void {
    const connection = core.line()?.connection;
    if (connection?.hasVideoTrack()) void connection.applyVideoEncoding(videoEncodingFor(transport));
  }

  core.react(() => {
    const { state, localStream } = core.view.get();
    if (state.phase !== "active") lastRestartAt = null;
    const steady = state.phase === "active" && !state.reconnecting ? localStream : null;
    if (steady === fitted) return;
    fitted = steady;
    if (steady) fitPicture();
  });

  return (reported) => {
    const previous = transport;
    transport = reported;
    fitPicture();
    const { state, selfId } = core.view.get();
    const role = roleIn(state, selfId) ?? "callee";
    const now = performance.now();
    if (!shouldRestartIceOnNetworkChange(state.phase, role, previous, reported, now, lastRestartAt)) return;
    lastRestartAt = now;
    void core.line()?.connection?.restartIce();
  };
}

const REPAIR_AFTER_MS = 2000;

/**
 * A break mostly heals by itself. If it doesn't, the other side has changed networks or started anew, and needs a new
 * offer; the connection itself notices that only when its time is nearly up.
 */
export function repairConnection(core: CallCore): void {
  let broken: CallLine | null = null;
  let timer: ReturnType<typeof setTimeout> | undefined;
  core.react(() => {
    const line = core.view.get().state.reconnecting ? core.line() : null;
    if (line === broken) return;
    broken = line;
    clearTimeout(timer);
    if (line?.role !== "caller") return;
    timer = setTimeout(() => void line.connection?.restartIce(), REPAIR_AFTER_MS);
  });
}

const RELAY_CHECK_MS = 5000;

/** Finds out whether sound and picture go through a relay. */
export function watchRelay(core: CallCore): void {
  during(
    core,
    () => (core.view.get().state.phase === "active" ? core.line() : null),
    (line) => {
      let isOver = false;
      const check = async () => {
        const relayed = (await line.connection?.isRelayed()) ?? null;
        if (!isOver) core.change({ relayed });
      };
      const timer = setInterval(() => void check(), RELAY_CHECK_MS);
      void check();
      return () => {
        isOver = true;
        clearInterval(timer);
      };
    },
  );
}
