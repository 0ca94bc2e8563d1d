import type { GroupCall } from "../group-call-records";
import { CALL_IS_OVER } from "../group-call-state";
import type { GroupCallsApi } from "../group-calls-api";
import type { GroupCallCore } from "./group-call-core";
import { GroupCallStay } from "./group-stay";
import type { SeatRequests } from "./seat-requests";

import { callFailureText, DEVICE_BUSY_TEXT, DeviceFailure } from "@/calls/call-failures";
import { describeMediaError } from "@/calls/connection/call-media";
import { insist } from "@/calls/engine/pauses";
import { isNetworkError, NETWORK_ERROR_TEXT } from "@/shell/api/error-text";

/** A former request that takes longer will hardly arrive any more. */
const FORMER_LIMIT_MS = 5000;

type Way = {
  /** Whether that call is the one that the member wants to be in. */
  leadsTo(call: GroupCall): boolean;
  /** Null when the member only wants back into a place that they have. */
  request: ((server: GroupCallsApi) => Promise<GroupCall>) | null;
};

export type GroupCallEntering = {
  startOrJoin(conversationId: string): Promise<void>;
  join(callId: string): Promise<void>;
  /** Takes up the call that this device held when the app ended. Without one nothing happens, and nothing is said. */
  comeBack(): Promise<void>;
};

export function createGroupCallEntering(
  core: GroupCallCore,
  seats: SeatRequests,
  isTalkingElsewhere: () => boolean,
): GroupCallEntering {
  const { services } = core;

  /**
   * A place that the member has already is that of a page that was opened anew, of an answer that got lost or of
   * another phone: its connections and flags are dead, so it is given up first.
   */
  async function takePlace(stay: GroupCallStay, { leadsTo, request }: Way): Promise<void> {
    const { member, pauses } = stay;
    const { server } = member;
    await pauses.within(FORMER_LIMIT_MS, seats.settled()).catch(() => undefined);
    const [{ call: held }, { iceServers }] = await Promise.all([
      insist(pauses, () => server.active()),
      insist(pauses, member.iceServers),
    ]);
    stay.iceServers = iceServers;
    if (held && leadsTo(held)) {
      // Whoever had turned the microphone off isn't heard by a start of the app: neither if the server never knew, nor
      // if it was off on another phone, where the member has gone on with the call.
      const own = held.participants.find(({ user }) => user.id === member.selfId);
      const wasMuted = services.mark.get()?.muted || own?.muted;
      if (!request && wasMuted) core.dispatch({ type: "muted", muted: true });
      await insist(pauses, () => server.leave(held.id));
      // Without anybody else in it, the call has ended with that.
      await seats.take(stay, () => server.start(held.conversationId));
    } else if (request) {
      await seats.take(stay, () => request(server));
    }
    if (!stay.seat || stay.seat.isLost) throw new DeviceFailure(CALL_IS_OVER);
  }

  async function turnOnMicrophone(stay: GroupCallStay): Promise<void> {
    try {
      stay.microphone = await stay.capture(services.media.captureMicrophone());
    } catch (error) {
      throw new DeviceFailure(describeMediaError(error, services.platform));
    }
  }

  async function enter(way: Way, onFailure: (error: unknown) => void): Promise<void> {
    const { phase } = core.view.get().state;
    if (phase === "joining" || phase === "active") return;
    const member = core.member();
    if (!member) return onFailure(new DeviceFailure(NETWORK_ERROR_TEXT));
    if (isTalkingElsewhere()) return onFailure(new DeviceFailure(DEVICE_BUSY_TEXT));

    core.dispatch({ type: "joining" });
    const stay = new GroupCallStay(member, services.media);
    core.setStay(stay);
    try {
      await takePlace(stay, way);
      core.refresh();
      await turnOnMicrophone(stay);
      if (stay.isOver || !stay.seat) return;
      core.dispatch({ type: "joined", call: stay.seat.call, at: performance.now() });
      services.openCallScreen(stay.seat.call.id);
    } catch (error) {
      if (stay.isOver) return;
      const { callId } = stay;
      onFailure(error);
      if (callId !== null) await seats.giveBack(member, callId);
    }
  }

  const fail = (error: unknown) => core.dispatch({ type: "failed", error: callFailureText(error) });
  return {
    startOrJoin: (conversationId) =>
      enter(
        {
          leadsTo: (call) => call.conversationId === conversationId,
          request: (server) => server.start(conversationId),
        },
        fail,
      ),
    join: (callId) =>
      enter({ leadsTo: (call) => call.id === callId, request: (server) => server.join(callId) }, fail),
    async comeBack() {
      const { mark } = services;
      const callId = mark.get()?.callId;
      if (callId === undefined || !core.member()) return;
      await enter({ leadsTo: (call) => call.id === callId, request: null }, (error) => {
        // Without a connection the next one may still be in time.
        if (!isNetworkError(error)) mark.set(null);
        core.dispatch({ type: "reset" });
      });
    },
  };
}
