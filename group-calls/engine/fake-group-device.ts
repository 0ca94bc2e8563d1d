import { createGroupCallEngine, type GroupCallEngine } from "../group-call-engine";
import type { GroupCallEvent } from "../group-call-records";
import { FakeGroupLink } from "./fake-group-link";
import type { FakeGroupPortal } from "./fake-group-portal";
import type { GroupCallMedia, GroupCallPhone } from "./group-call-services";

import type { CallMark } from "@/calls/call-mark";
import { FakeStream, FakeTrack } from "@/calls/connection/fake-webrtc";
import type { AppPhase } from "@/platform/app-state";
import type { NetworkTransport } from "@/platform/calls-native";
import type { InCallAudioKind } from "@/platform/in-call-audio";
import type { CallMediaStream } from "@/platform/webrtc-types";

const links = new Set<FakeGroupLink>();

type Source = "microphone" | "camera" | "screen";

/** A member's phone or browser window, with a real engine on it. */
export class FakeGroupDevice {
  engine: GroupCallEngine;
  links: FakeGroupLink[] = [];
  /** Resolves when the member has answered the phone's question. */
  readonly permission: { [Name in Source]?: Promise<void> } = {};
  readonly refuses = new Set<Source>();
  readonly captured: { source: Source; track: FakeTrack }[] = [];
  readonly opened: string[] = [];
  readonly keptAlive: string[] = [];
  /** Where the sound belongs: "audio" at the ear, "video" on the loudspeaker. */
  sound: InCallAudioKind | null = null;
  isStreamUp = true;
  mark: CallMark | null = null;
  /** How often the view has changed: each time the screens draw anew. */
  draws = 0;
  tick = () => {};
  reportTransport: (transport: NetworkTransport) => void = () => {};
  reportPip: (pipActive: boolean) => void = () => {};
  private readonly on = new Set<string>();
  private run = 0;
  private holds = 0;
  private phase: AppPhase = "active";
  private readonly resyncs = new Set<() => void>();
  private onPhase: (phase: AppPhase) => void = () => {};
  private hear: (event: GroupCallEvent) => void = () => {};
  private stop = () => {};

  constructor(
    readonly portal: FakeGroupPortal,
    readonly memberId: string,
  ) {
    portal.listeners.add({ memberId, hear: (event) => this.isStreamUp && this.hear(event) });
    this.engine = this.boot();
  }

  get view() {
    return this.engine.get();
  }
  get state() {
    return this.view.state;
  }
  /** The members whom this one hears and who hear this one. */
  get company(): string[] {
    return this.links.filter((link) => link.isOpen && link.partner?.isOpen).map(({ userId }) => userId);
  }
  /** What is still alive of any call. */
  get alive() {
    const live = this.captured.filter(({ track }) => track.readyState === "live");
    return {
      links: this.links.filter(({ isOpen }) => isOpen).length,
      tracks: live.map(({ source }) => source),
      phone: [...this.on],
      holds: this.holds,
      mark: this.mark,
    };
  }

  linkTo(userId: string): FakeGroupLink {
    const link = this.links.findLast((each) => each.userId === userId);
    if (!link) throw new Error(`no link to ${userId}`);
    return link;
  }

  signIn(): void {
    const { run } = this;
    const member = this.portal.memberOf(this.memberId, () => this.run === run);
    this.engine.followSession({ status: "signed", ...member });
  }

  loseSignIn(): void {
    this.engine.followSession({ status: "guest", ...this.portal.memberOf(this.memberId), selfId: "" });
  }

  /** The app ends without a word and starts again; what was kept on the device is still there. */
  restart(): void {
    const { mark } = this;
    this.run += 1;
    this.stop();
    this.mark = mark;
    this.engine = this.boot();
    this.signIn();
  }

  /** An event that comes at its own time. */
  tell(event: GroupCallEvent): void {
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
    if (phase === "active") this.reopenStream();
  }

  shutDown(): void {
    this.stop();
  }

  private boot(): GroupCallEngine {
    const engine = createGroupCallEngine({
      platform: "android",
      screenSupported: true,
      phone: this.phone(),
      media: this.media(),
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
      createLink: (userId, _servers, initiator, microphone, handlers) => {
        const link = new FakeGroupLink(userId, initiator, microphone, handlers, links);
        this.links.push(link);
        return link;
      },
      openCallScreen: (callId) => this.opened.push(callId),
    });
    engine.subscribe(() => (this.draws += 1));
    this.stop = engine.run();
    return engine;
  }

  private media(): GroupCallMedia {
    const capture = async (source: Source): Promise<CallMediaStream> => {
      await this.permission[source];
      if (this.refuses.has(source)) throw Object.assign(new Error("no"), { name: "NotAllowedError" });
      const track = new FakeTrack(source === "microphone" ? "audio" : "video");
      this.captured.push({ source, track });
      return new FakeStream([track]);
    };
    return {
      captureMicrophone: () => capture("microphone"),
      captureCamera: () => capture("camera"),
      captureScreen: () => capture("screen"),
      releaseStream: (stream) => stream.getTracks().forEach((track) => track.stop()),
      turnCamera: async () => true,
    };
  }

  private phone(): GroupCallPhone {
    const set = (name: string, isOn: boolean) => void (isOn ? this.on.add(name) : this.on.delete(name));
    return {
      currentAppPhase: () => this.phase,
      onAppPhaseChange: (listener) => {
        this.onPhase = listener;
        return () => (this.onPhase = () => {});
      },
      announceAudioStart: () => {},
      startInCallAudio: (owner, kind) => {
        this.sound = kind;
        set(owner, true);
      },
      stopInCallAudio: (owner) => {
        this.sound = null;
        set(owner, false);
      },
      startGroupCallKeepAlive: (callId) => {
        this.keptAlive.push(callId);
        set("keep-alive", true);
      },
      stopGroupCallKeepAlive: () => set("keep-alive", false),
      subscribeToGroupCallTicks: (listener) => {
        this.tick = listener;
        set("ticks", true);
        return () => set("ticks", false);
      },
      subscribeToNetworkTransportChanges: (listener) => {
        this.reportTransport = listener;
        return () => {};
      },
      subscribeToPipModeChanges: (listener) => {
        this.reportPip = listener;
        return () => {};
      },
      setPipEligible: (eligible) => set("picture-in-picture", eligible),
    };
  }
}
