import type { MediaStreamTrack, RTCPeerConnection } from "werift";

import type { CallSignal, ChatCallKind } from "@/calls/call-records";

import { PortalPeer, type Werift } from "./portal-peer";

/** Late enough for callers to notice that the line sends their own voice back. */
const ECHO_MS = 1000;

/** One end of a call, which sends the other's sound and picture back. */
export class EchoPeer {
  /** When sound or picture last came; at first when it began to listen. */
  heardAt = Date.now();
  private readonly peer: PortalPeer;

  constructor(
    private readonly kind: ChatCallKind,
    private readonly send: (signal: CallSignal) => void,
  ) {
    this.peer = new PortalPeer({
      sound: "useOPUS",
      furnish: (connection, werift) => this.furnish(connection, werift),
      send,
    });
  }

  offer(): void {
    this.peer.offer();
  }

  take(signal: CallSignal): void {
    if (signal.kind === "media") this.send(signal);
    else this.peer.take(signal);
  }

  close(): void {
    this.peer.close();
  }

  private furnish(connection: RTCPeerConnection, werift: Werift): void {
    const stream = new werift.MediaStream();
    for (const kind of this.kind === "video" ? (["audio", "video"] as const) : (["audio"] as const)) {
      const echo = new werift.MediaStreamTrack({ kind });
      stream.addTrack(echo);
      const { onTrack, receiver, sender } = connection.addTransceiver(echo, { streams: [stream] });
      onTrack.subscribe((track) => this.sendBack(track, echo));
      sender.onPictureLossIndication.subscribe(() => receiver.sendRtcpPLI(receiver.track.ssrc ?? 0));
    }
  }

  private sendBack(heard: MediaStreamTrack, echo: MediaStreamTrack): void {
    heard.onReceiveRtp.subscribe((packet) => {
      this.heardAt = Date.now();
      setTimeout(() => echo.writeRtp(packet), ECHO_MS);
    });
  }
}
