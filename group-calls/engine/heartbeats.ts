import {
  GROUP_CALL_HEARTBEAT_MS,
  HEARTBEAT_LOST_MESSAGE,
  heartbeatDue,
  heartbeatLost,
} from "../heartbeat-rules";
import type { GroupCallCore } from "./group-call-core";
import type { GroupCallStay } from "./group-stay";
import type { GroupCallNews } from "./server-news";

import { during } from "@/calls/engine/engine-core";

const ANSWER_LIMIT_MS = 10_000;

export type Heartbeats = {
  /** On the return to the app, however short ago the last one was. */
  beatNow(): Promise<void>;
  /** Asks for the call's record. A failure doesn't count: the event stream that asks is new itself. */
  askAnew(): Promise<void>;
};

/** Keeps the member's place from the moment the server has given it. `onBeat` follows each regular heartbeat. */
export function sendHeartbeats(
  core: GroupCallCore,
  news: GroupCallNews,
  onBeat: (stay: GroupCallStay) => void,
): Heartbeats {
  const { phone } = core.services;
  let lastAt: number | null = null;
  let failures = 0;

  async function ask(stay: GroupCallStay, callId: string): Promise<void> {
    const before = stay.seat;
    const record = await stay.pauses.within(ANSWER_LIMIT_MS, stay.member.server.heartbeat(callId));
    failures = 0;
    // What the event stream has told since the question is newer.
    if (stay.seat === before) news.onAnswer(stay, record);
  }

  async function beat(isForced = false): Promise<void> {
    const stay = core.stay();
    const callId = stay?.callId ?? null;
    if (!stay || callId === null || !heartbeatDue(lastAt, performance.now(), isForced)) return;
    lastAt = performance.now();
    try {
      await stay.asking(ask(stay, callId));
      if (!stay.isOver) onBeat(stay);
    } catch {
      if (stay.isOver) return;
      failures += 1;
      if (heartbeatLost(failures)) core.dispatch({ type: "failed", error: HEARTBEAT_LOST_MESSAGE });
    }
  }

  during(
    core,
    () => core.stay()?.callId ?? null,
    () => {
      lastAt = null;
      failures = 0;
      const timer = setInterval(() => void beat(), GROUP_CALL_HEARTBEAT_MS);
      // The phone may let the app's own timers run late.
      const unfollowTicks = phone.subscribeToGroupCallTicks(() => void beat());
      return () => {
        clearInterval(timer);
        unfollowTicks();
      };
    },
  );

  return {
    beatNow: () => beat(true),
    async askAnew() {
      const stay = core.stay();
      const callId = stay?.callId ?? null;
      // The return to the app brings a new stream and a heartbeat at the same time.
      if (stay && callId !== null && !stay.answer)
        await stay.asking(ask(stay, callId)).catch(() => undefined);
    },
  };
}
