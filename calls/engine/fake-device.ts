import type { CallMark } from "../call-mark";
import type { CallEvent, CallSignal, ChatCallKind } from "../call-records";
import type { CallPlatform } from "../call-rules";
import type { CallRole } from "../call-state";
import type { CallSessionHandlers } from "../connection/call-session";
import { createCallEngine, type CallEngine } from "./call-engine";
import type { CallConnection, CallPhone } from "./call-services";
import type { FakePortal } from "./fake-calls-portal";

import type { AppPhase } from "@/platform/app-state";
import type { LaunchCall, NativeCallListeners, NetworkTransport } from "@/platform/calls-native";
import type { CallMediaStream } from "@/platform/webrtc-types";

const fakeStream = (id: string): CallMediaStream => ({
  id,
  getTracks: () => [],
  getAudioTracks: () => [],
  getVideoTracks: () => [],
  addTrack: () => undefined,
  removeTrack: () => undefined,
});

let offers = 0;
const open = new Set<FakeConnection>();

/** Agrees with the other side as a real connection does: by an offer and the answer to that very offer. */
export class FakeConnection implements CallConnection {
  isCapturing = false;
  isMuted = false;
  isCameraOff = false;
  restarts = 0;
  offer = "";
  answered = "";
  private kind: ChatCallKind = "audio";

  constructor(
    private readonly device: FakeDevice,
    readonly role: CallRole,
    readonly handlers: CallSessionHandlers,
  ) {
    open.add(this);
  }

  async startLocalMedia(kind: ChatCallKind): Promise<CallMediaStream> {
    this.kind = kind;
    await this.device.permission;
    if (this.device.refusesMedia) throw Object.assign(new Error("no"), { name: "NotAllowedError" });
    if (!open.has(this)) throw Object.assign(new Error("closed"), { name: "AbortError" });
    this.isCapturing = true;
    return fakeStream("own");
  }

  async makeOffer(): Promise<void> {
    offers += 1;
    this.offer = `offer ${offers}`;
    this.send({ kind: "sdp", sdp: { type: "offer", sdp: this.offer } });
    this.send({ kind: "candidate", candidate: null });
  }

  async restartIce(): Promise<void> {
    this.restarts += 1;
    await this.makeOffer();
  }

  async handleSignal(signal: CallSignal): Promise<void> {
    if (signal.kind !== "sdp" || this.device.isDeaf) return;
    const { type, sdp } = signal.sdp;
    if (type === "offer") {
      this.answered = sdp;
      this.send({ kind: "sdp", sdp: { type: "answer", sdp } });
      return;
    }
    const other = [...open].find((each) => each !== this && each.answered === sdp);
    if (sdp !== this.offer || !other) return;
    // A second phone that answers comes too late.
    this.offer = "";
    for (const side of [this, other]) {
      side.handlers.onRemoteStream(fakeStream("other"));
      side.handlers.onConnected();
    }
  }

  private send(signal: CallSignal): void {
    if (open.has(this)) this.handlers.onSignal(signal);
  }

  setMuted(muted: boolean): void {
    this.isMuted = muted;
  }
  setCameraOff(off: boolean): void {
    this.isCameraOff = off;
  }
  hasVideoTrack(): boolean {
    return this.kind === "video" && this.isCapturing;
  }
  async applyVideoEncoding(): Promise<void> {}
  getCameraFacing(): "user" | "environment" {
    return "user";
  }
  async switchCamera(): Promise<void> {}
  async isRelayed(): Promise<boolean | null> {
    return false;
  }
  close(): void {
    open.delete(this);
    this.isCapturing = false;
  }
}

/** A member's phone or browser window, with a real engine on it. */
export class FakeDevice {
  engine: CallEngine;
  /** Resolves when the member has answered the question for microphone and camera. */
  permission: Promise<void> = Promise.resolve();
  refusesMedia = false;
  isStreamUp = true;
  isBusy = false;
  /** The event stream brings everything twice, as two streams do that overlap. */
  echoes = false;
  /** Nothing of the other phone gets through to this one's connection. */
  isDeaf = false;
  mark: CallMark | null = null;
  launchCall: LaunchCall | null = null;
  connections: FakeConnection[] = [];
  readonly outside = new Map<string, string>();
  readonly opened: string[] = [];
  readonly told: string[] = [];
  readonly sounds = new Set<string>();
  native: NativeCallListeners | null = null;
  reportTransport: (transport: NetworkTransport) => void = () => {};
  private holds = 0;
  private phase: AppPhase = "active";
  private onPhase: (phase: AppPhase) => void = () => {};
  private readonly resyncs = new Set<() => void>();
  private hear: (event: CallEvent) => void = () => {};
  private stop = () => {};

  constructor(
    readonly portal: FakePortal,
    readonly memberId: string,
    private readonly platform: CallPlatform = "android",
  ) {
    portal.listeners.add({
      memberId,
      hear: (event) => {
        if (this.isStreamUp) this.hear(event);
        if (this.isStreamUp && this.echoes) this.hear(event);
      },
    });
    this.engine = this.boot();
  }

  get state() {
    return this.engine.get().state;
  }
  get connection(): FakeConnection {
    const last = this.connections.at(-1);
    if (!last) throw new Error("nothing was opened");
    return last;
  }
  /** What is still alive of any call. */
  get alive() {
    return {
      connections: this.connections.filter((each) => open.has(each)).length,
      microphones: this.connections.filter(({ isCapturing }) => isCapturing).length,
      sounds: [...this.sounds],
      outside: [...this.outside],
      holds: this.holds,
      mark: this.mark,
    };
  }

  signIn(selfId = this.memberId): void {
    this.engine.followSession({ status: "signed", selfId, server: this.portal.apiOf(this.memberId) });
  }

  loseSignIn(): void {
    this.engine.followSession({ status: "guest", selfId: "", server: this.portal.apiOf(this.memberId) });
  }

  /** The app ends without a word and starts again; what was kept on the device is still there. */
  restart(): void {
    const { mark } = this;
    this.stop();
    this.mark = mark;
    this.connections = [];
    this.engine = this.boot();
    this.signIn();
  }

  /** An event that comes at its own time. */
  tell(event: CallEvent): void {
    this.hear(event);
  }

  breakStream(): void {
    this.isStreamUp = false;
  }

  reopenStream(): void {
    this.isStreamUp = true;
    for (const resync of [...this.resyncs]) resync();
  }

  become(phase: AppPhase): void {
    this.phase = phase;
    this.onPhase(phase);
  }

  shutDown(): void {
    this.stop();
    for (const connection of this.connections) connection.close();
  }

  private boot(): CallEngine {
    const engine = createCallEngine({
      platform: this.platform,
      phone: this.phone(),
      stream: {
        subscribe: (listener) => {
          this.hear = listener;
          return () => (this.hear = () => {});
        },
        onResync: (listener) => {
          this.resyncs.add(listener);
          return () => this.resyncs.delete(listener);
        },
        onFirstOpen: () => () => {},
        keepOpen: () => {
          this.holds += 1;
          return () => (this.holds -= 1);
        },
      },
      mark: { get: () => this.mark, set: (mark) => (this.mark = mark) },
      createSession: (_servers, role, handlers) => {
        const connection = new FakeConnection(this, role, handlers);
        this.connections.push(connection);
        return connection;
      },
      openCallScreen: (callId) => this.opened.push(callId),
    });
    this.stop = engine.run();
    return engine;
  }

  private phone(): CallPhone {
    const sound = (name: string) => {
      this.told.push(name);
      this.sounds.add(name);
      return () => void this.sounds.delete(name);
    };
    const show = (callId: string, state: string) => {
      this.told.push(`${state} ${callId}`);
      this.outside.set(callId, state);
    };
    return {
      currentAppPhase: () => this.phase,
      onAppPhaseChange: (listener) => {
        this.onPhase = listener;
        return () => (this.onPhase = () => {});
      },
      startRingtone: (kind) => sound(`ringtone ${kind}`),
      startInCallAudio: () => void sound("in-call audio"),
      stopInCallAudio: () => void this.sounds.delete("in-call audio"),
      playRemoteSound: () => sound("companion"),
      announceAudioStart: () => this.told.push("hush"),
      getCallConflictState: () => ({ systemBusy: this.isBusy, hasOwnCall: false }),
      consumeLaunchCall: () => this.launchCall,
      showIncomingCallFromStream: async ({ callId }) => {
        show(callId, "ringing");
        return { showNative: true, showInAppUi: false, playInAppRingtone: false };
      },
      placeOutgoingCall: async (callId) => show(callId, "dialing"),
      startOngoingCall: async (callId) => show(callId, "active"),
      clearNativeCall: async (callId, reason) => {
        this.told.push(`${reason} ${callId}`);
        this.outside.delete(callId);
      },
      isRingingOutsideApp: (callId) => this.outside.get(callId) === "ringing",
      reconcileNativeConnections: (server, local) => {
        const ended = [...this.outside.keys()].filter((id) => id !== server && id !== local);
        for (const id of ended) this.outside.delete(id);
        return ended;
      },
      onCallNewsByPush: () => () => {},
      declineCallInBackground: async (callId) => {
        await this.portal.apiOf(this.memberId).decline(callId);
        return true;
      },
      hangupCallInBackground: async (callId) => {
        await this.portal.apiOf(this.memberId).end(callId, { reason: "hangup" });
        return true;
      },
      subscribeToNativeCallEvents: (listeners) => {
        this.native = listeners;
        return () => (this.native = null);
      },
      subscribeToNetworkTransportChanges: (listener) => {
        this.reportTransport = listener;
        return () => {};
      },
      subscribeToPipModeChanges: () => () => {},
    };
  }
}
