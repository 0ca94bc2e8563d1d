import { DeviceFailure } from "../call-failures";
import type { CallSignal, ChatCallKind, IceServer, IceServersReply, RelayedSignal } from "../call-records";
import type { CallRole } from "../call-state";
import { describeMediaError } from "../connection/call-media";
import { createSignalInbox } from "../connection/signal-inbox";
import { createSignalOutbox } from "../connection/signal-outbox";
import { readMediaSignal } from "../connection/signalling";
import type { CallCore } from "./call-core";
import type { CallConnection, CallMember } from "./call-services";
import type { CallEnding } from "./end-call";
import { createPauses, insist, type Pauses } from "./pauses";

/** One attempt at talking, with its connection, microphone, camera and signals. Closed, it does nothing any more. */
export type CallLine = {
  readonly role: CallRole;
  readonly isClosed: boolean;
  /** Null until the line is open. */
  readonly connection: CallConnection | null;
  readonly pauses: Pauses;
  /** How long ago the last signal of the other side came. */
  readonly silentMs: number;
  /** False while the server may have given the call to another phone of the member. */
  isOurs: boolean;
  /** Gives false, or fails, when the line is closed before the member has allowed microphone and camera. */
  open(kind: ChatCallKind): Promise<boolean>;
  send(signal: CallSignal): void;
  receive(signal: RelayedSignal): void;
  /** Fetches the signals that the event stream may have missed. */
  catchUp(): Promise<void>;
  /** Passes over everything that was meant for a former connection. */
  skipOldSignals(): Promise<void>;
  close(): void;
};

type LineOptions = {
  role: CallRole;
  /** Signals up to this number were taken before. */
  lastSeq?: number;
  /** Signals have to be fetched before those of the event stream count. */
  isBehind?: boolean;
  isOurs?: boolean;
  askIceServers?: () => Promise<IceServersReply>;
};

/** Takes the place of the line before it, which is closed. */
export function takeCallLine(
  core: CallCore,
  ending: CallEnding,
  member: CallMember,
  options: LineOptions,
): CallLine {
  const line = createCallLine(core, member, options, () => void ending.hangUp("network"));
  core.setLine(line);
  return line;
}

function createCallLine(
  core: CallCore,
  { server }: CallMember,
  { role, lastSeq = 0, isBehind = false, isOurs = true, askIceServers = server.iceServers }: LineOptions,
  onLost: () => void,
): CallLine {
  const { services } = core;
  const pauses = createPauses();
  let connection: CallConnection | null = null;
  let heardAt = -Infinity;
  let isPassingOver = false;
  let offerSeq: number | undefined;

  const callId = () => core.view.get().state.call?.id ?? null;
  const post = async (signal: CallSignal, clientSignalId: string) => {
    const id = callId();
    if (id === null) return;
    await server.signal(id, signal, clientSignalId);
    // Only now is an offer done with: opened anew before that, the app has to answer it again.
    if (signal.kind === "sdp" && signal.sdp.type === "answer") noteDescription(offerSeq);
  };
  const send = createSignalOutbox(post, pauses);
  const inbox = createSignalInbox<RelayedSignal>({
    lastSeq,
    isBehind,
    pauses,
    async fetchAfter(seq) {
      const id = callId();
      return id === null ? [] : (await server.signals(id, seq)).signals;
    },
    deliver({ seq, signal }) {
      heardAt = performance.now();
      const media = readMediaSignal(signal);
      if (media) return core.change({ remoteVideoOn: media.video });
      if (isPassingOver) return;
      if (signal.kind === "sdp") {
        if (signal.sdp.type === "offer") offerSeq = seq;
        else noteDescription(seq);
      }
      connection?.handleSignal(signal).catch((error: unknown) => {
        console.warn("[calls] handleSignal завершился с ошибкой", error);
      });
    },
  });

  function noteDescription(seq: number | undefined): void {
    const id = callId();
    if (id === null || seq === undefined || pauses.ended) return;
    services.mark.set({ ...services.mark.get(), callId: id, lastSeq: seq });
  }

  async function fetchIceServers(): Promise<IceServer[]> {
    const { iceServers } = await insist(pauses, askIceServers, { goesOn: role === "callee" });
    if (iceServers.length === 0) {
      console.warn("[calls] iceServers: сервер вернул пустой список — STUN/TURN недоступны для этого звонка");
    }
    return iceServers;
  }

  async function open(kind: ChatCallKind): Promise<boolean> {
    const iceServers = await fetchIceServers();
    if (pauses.ended) return false;
    connection = services.createSession(iceServers, role, {
      onSignal: send,
      onRemoteStream: (remoteStream) => core.change({ remoteStream }),
      onConnected: () => core.dispatch({ type: "connected", at: performance.now() }),
      onDisconnected: () => core.dispatch({ type: "disconnected" }),
      onFailed: onLost,
    });
    const localStream = await connection.startLocalMedia(kind).catch((error: unknown) => {
      throw new DeviceFailure(describeMediaError(error, services.platform));
    });
    if (pauses.ended) return false;
    core.change({ localStream });
    return true;
  }

  return {
    role,
    pauses,
    isOurs,
    get isClosed() {
      return pauses.ended;
    },
    get connection() {
      return connection;
    },
    get silentMs() {
      return performance.now() - heardAt;
    },
    open,
    send,
    receive: inbox.receive,
    catchUp: inbox.catchUp,
    async skipOldSignals() {
      isPassingOver = true;
      await inbox.catchUp();
      isPassingOver = false;
    },
    close() {
      pauses.end();
      connection?.close();
      connection = null;
    },
  };
}
