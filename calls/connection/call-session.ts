import type { CallSignal, ChatCallKind, IceServer } from "../call-records";
import type { CallRole } from "../call-state";
import { nextCameraFacing, relayedFromStats, withVideoEncoding } from "./call-media";
import { captureLocalMedia, FRONT_CAMERA, mediaError } from "./local-media";
import { PeerLink } from "./peer-link";

import { captureMedia, releaseStream, turnCamera } from "@/platform/webrtc";
import type { CallMediaStream, CameraFacing, MediaTrack, VideoEncoding } from "@/platform/webrtc-types";

export type CallSessionHandlers = {
  /** Has to reach the other side. */
  onSignal(signal: CallSignal): void;
  /** Comes once for each track, with the same stream. */
  onRemoteStream(stream: CallMediaStream): void;
  onConnected(): void;
  /** It may come back by itself. */
  onDisconnected(): void;
  /** It stayed away for too long. */
  onFailed(): void;
};

/** One attempt at a call: the connection to the other member, with this device's microphone and camera. */
export class CallSession {
  private readonly link: PeerLink;
  private local: CallMediaStream | null = null;
  /** The camera that the member chose, and the one that the picture comes from. */
  private cameraFacing: CameraFacing = "user";
  private trackFacing: CameraFacing = "user";
  private turningCamera = false;

  constructor(servers: readonly IceServer[], role: CallRole, handlers: CallSessionHandlers) {
    this.link = new PeerLink(servers, role === "caller", {
      onSignal: (signal) => handlers.onSignal(signal),
      onTrack: (_track, [stream]) => stream && handlers.onRemoteStream(stream),
      onConnected: () => handlers.onConnected(),
      onDisconnected: () => handlers.onDisconnected(),
      onFailed: () => handlers.onFailed(),
    });
  }

  /** Fails with an "AbortError" when the session was closed before the member allowed it. */
  async startLocalMedia(kind: ChatCallKind): Promise<CallMediaStream> {
    const stream = await captureLocalMedia(kind === "video" && FRONT_CAMERA);
    if (this.link.closed) {
      releaseStream(stream);
      throw mediaError("AbortError", "Звонок уже завершён");
    }
    this.local = stream;
    for (const track of stream.getTracks()) this.link.connection.addTrack(track, stream);
    return stream;
  }

  get localStream(): CallMediaStream | null {
    return this.local;
  }

  makeOffer(): Promise<void> {
    return this.link.makeOffer();
  }

  /** Looks for a new way to the other side. Only the caller can, and it never fails. */
  restartIce(): Promise<void> {
    return this.link.restartIce();
  }

  handleSignal(signal: CallSignal): Promise<void> {
    return this.link.handleSignal(signal);
  }

  setMuted(muted: boolean): void {
    for (const track of this.local?.getAudioTracks() ?? []) track.enabled = !muted;
  }

  setCameraOff(off: boolean): void {
    for (const track of this.local?.getVideoTracks() ?? []) track.enabled = !off;
    if (!off) void this.followFacing();
  }

  hasVideoTrack(): boolean {
    return this.videoTrack() !== undefined;
  }

  /** Never fails. */
  async applyVideoEncoding(encoding: VideoEncoding): Promise<void> {
    if (this.link.closed) return;
    try {
      const sender = this.videoSender();
      const parameters = sender && withVideoEncoding(sender.getParameters(), encoding);
      if (parameters) await sender.setParameters(parameters);
    } catch {
      // The picture goes on as it was.
    }
  }

  getCameraFacing(): CameraFacing {
    return this.cameraFacing;
  }

  /** A camera that is off turns when it comes on again. Never fails. */
  async switchCamera(): Promise<void> {
    if (!this.hasVideoTrack()) return;
    this.cameraFacing = nextCameraFacing(this.cameraFacing);
    await this.followFacing();
  }

  /** Whether sound and picture go through a relay server; null while that isn't known. */
  async isRelayed(): Promise<boolean | null> {
    try {
      return relayedFromStats(await this.link.connection.getStats());
    } catch {
      return null;
    }
  }

  close(): void {
    if (this.link.closed) return;
    this.link.close();
    if (this.local) releaseStream(this.local);
    this.local = null;
  }

  private videoTrack(): MediaTrack | undefined {
    return this.local?.getVideoTracks()[0];
  }

  private videoSender() {
    return this.link.connection.getSenders().find(({ track }) => track?.kind === "video");
  }

  private async followFacing(): Promise<void> {
    if (this.turningCamera) return;
    this.turningCamera = true;
    try {
      for (;;) {
        const track = this.videoTrack();
        const facing = this.cameraFacing;
        if (!track?.enabled || facing === this.trackFacing) break;
        if (!(await turnCamera(track, facing))) await this.captureOtherCamera(track, facing);
        this.trackFacing = facing;
      }
    } catch {
      this.cameraFacing = this.trackFacing;
    } finally {
      this.turningCamera = false;
    }
  }

  /** For tracks that stay with the camera they came from. */
  private async captureOtherCamera(old: MediaTrack, facingMode: CameraFacing): Promise<void> {
    const captured = await captureMedia({ audio: false, video: { facingMode } });
    const [track] = captured.getVideoTracks();
    if (!this.local || !track) {
      releaseStream(captured);
      throw mediaError("NotFoundError", "No other camera");
    }
    track.enabled = old.enabled;
    const sender = this.videoSender();
    this.local.addTrack(track);
    await sender?.replaceTrack(track);
    this.local?.removeTrack(old);
    old.stop();
  }
}
