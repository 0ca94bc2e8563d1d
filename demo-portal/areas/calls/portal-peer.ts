import type { RTCPeerConnection } from "werift";

import type { CallSignal } from "@/calls/call-records";

export type Werift = typeof import("werift");
type SessionDescription = Extract<CallSignal, { kind: "sdp" }>["sdp"];

type PeerOptions = {
  sound: "useOPUS" | "usePCMU";
  /** Gives each new connection what it sends. */
  furnish: (connection: RTCPeerConnection, werift: Werift) => void;
  send: (signal: CallSignal) => void;
};

/** One end of a call that the portal holds itself. */
export class PortalPeer {
  private connection: RTCPeerConnection | null = null;
  private partner = "";
  private work: Promise<void> = Promise.resolve();
  private isClosed = false;

  constructor(private readonly options: PeerOptions) {}

  offer(): void {
    this.next(async () => {
      const connection = await this.connect();
      await connection.setLocalDescription(await connection.createOffer());
      this.describe("offer", connection);
    });
  }

  /** Candidates can be left aside: the other end looks for this one and finds it. */
  take(signal: CallSignal): void {
    if (signal.kind === "sdp") this.next(() => this.apply(signal.sdp));
  }

  close(): void {
    this.isClosed = true;
    this.work = this.work.then(() => this.connection?.close());
  }

  private next(task: () => Promise<void>): void {
    this.work = this.work
      .then(() => (this.isClosed ? undefined : task()))
      .catch((error: unknown) => console.error("The portal's end of a call failed:", error));
  }

  private async apply(description: SessionDescription): Promise<void> {
    if (description.type === "answer") {
      await this.connection?.setRemoteDescription(description);
      return;
    }
    // A page that was opened anew has other keys, and a connection can't change its partner.
    const partner = /^a=fingerprint:.*$/m.exec(description.sdp)?.[0] ?? "";
    const known = partner === this.partner ? this.connection : null;
    this.partner = partner;
    const connection = known ?? (await this.connect());
    await connection.setRemoteDescription(description);
    await connection.setLocalDescription(await connection.createAnswer());
    this.describe("answer", connection);
    // The library doesn't take the new way by itself when the partner's network has changed.
    if (known) await Promise.all(known.iceTransports.map((transport) => transport.start()));
  }

  private describe(type: "offer" | "answer", { localDescription }: RTCPeerConnection): void {
    if (localDescription && !this.isClosed) {
      this.options.send({ kind: "sdp", sdp: { type, sdp: localDescription.sdp } });
    }
  }

  private async connect(): Promise<RTCPeerConnection> {
    await this.connection?.close();
    // Only now: few portals ever need it, and it is big.
    const werift = await import("werift");
    const connection = new werift.RTCPeerConnection({
      // Otherwise the library asks a server on the internet for this machine's address.
      iceLite: true,
      // Otherwise an offer opens a way for the pictures that nothing closes again.
      bundlePolicy: "max-bundle",
      codecs: { audio: [werift[this.options.sound]()], video: [werift.useVP8()] },
    });
    this.options.furnish(connection, werift);
    this.connection = connection;
    return connection;
  }
}
