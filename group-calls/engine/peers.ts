import { planPeers } from "../peer-planning";
import type { GroupCallCore } from "./group-call-core";
import type { GroupCallStay, Peer } from "./group-stay";

import { createSignalOutbox } from "@/calls/connection/signal-outbox";
import { createPauses } from "@/calls/engine/pauses";

const warn = (error: unknown) => console.warn("[group-calls]", error);

const without = <T>(record: Readonly<Record<string, T>>, key: string) =>
  key in record ? Object.fromEntries(Object.entries(record).filter(([name]) => name !== key)) : record;

/** Most breaks heal by themselves sooner than that. */
const REPAIR_AFTER_MS = 2000;

/** Answers somebody whom the call's record doesn't list yet. */
export type AnswerPeer = (stay: GroupCallStay, userId: string) => Peer | null;

/** Keeps one connection to each other member of the call. */
export function keepPeers(core: GroupCallCore): AnswerPeer {
  function connect(
    stay: GroupCallStay,
    userId: string,
    initiator: boolean,
    joinedAt: number | null,
  ): Peer | null {
    const { callId, microphone, member } = stay;
    if (callId === null || !microphone) return null;
    // Old signals must not reach the connection that comes after this one.
    const pauses = createPauses();
    const send = createSignalOutbox(
      (signal, clientSignalId) => member.server.signal(callId, userId, signal, clientSignalId),
      pauses,
    );
    const link = core.services.createLink(userId, stay.iceServers, initiator, microphone, {
      onSignal: send,
      onRemoteStream(stream) {
        core.change({ remoteStreams: { ...core.view.get().remoteStreams, [userId]: stream } });
      },
      onStateChange(state) {
        core.dispatch({ type: "peer-state", userId, state });
        if (state === "reconnecting") void repair();
      },
    });

    /** The other side may have changed networks; the connection itself notices that only when its time is nearly up. */
    async function repair(): Promise<void> {
      await pauses.wait(REPAIR_AFTER_MS);
      const isBroken = core.view.get().state.peerStates[userId] === "reconnecting";
      if (isBroken && !pauses.ended) await link.restartIce();
    }

    const peer: Peer = {
      link,
      joinedAt,
      announced: null,
      send,
      close() {
        pauses.end();
        link.close();
      },
    };
    stay.peers.set(userId, peer);
    void link.setVideoTrack(stay.videoTrack);
    if (initiator) link.makeOffer().catch(warn);
    return peer;
  }

  function drop(stay: GroupCallStay, userId: string): void {
    stay.peers.get(userId)?.close();
    stay.peers.delete(userId);
    const { remoteStreams, remoteVideoOff } = core.view.get();
    core.change({
      remoteStreams: without(remoteStreams, userId),
      remoteVideoOff: without(remoteVideoOff, userId),
    });
  }

  core.react(() => {
    const stay = core.stay();
    const { phase, call } = core.view.get().state;
    if (!stay || phase !== "active" || !call || call === stay.planned) return;
    stay.planned = call;
    const joinedAt = new Map(call.participants.map(({ user, joinedAt }) => [user.id, Date.parse(joinedAt)]));
    for (const [userId, peer] of stay.peers) {
      peer.joinedAt ??= joinedAt.get(userId) ?? null;
      // They have left and come back, and wait for a new connection.
      if (peer.joinedAt !== joinedAt.get(userId)) drop(stay, userId);
    }
    const { offerTo, added } = planPeers(call, stay.member.selfId, [...stay.peers.keys()]);
    for (const userId of added) connect(stay, userId, offerTo.includes(userId), joinedAt.get(userId) ?? null);
  });

  return (stay, userId) => connect(stay, userId, false, null);
}
