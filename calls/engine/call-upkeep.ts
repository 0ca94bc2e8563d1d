import type { PendingCallAnswer } from "../call-rules";
import { isTalking, isUnderWay, takesPart, type ChatCallState } from "../call-state";
import { STALE_RING_AFTER_MS } from "../outside-app/busy-rule";
import type { CallCore } from "./call-core";
import type { CallEnding } from "./end-call";
import { during } from "./engine-core";

/** From the press that starts a call on, also before the server knows of it. */
const isLive = ({ phase, startedHere }: ChatCallState) =>
  isUnderWay(phase) || (phase === "idle" && startedHere);

/** Lets go of connection, microphone and camera as soon as the member is in no call. */
export function closeUnusedLine(core: CallCore): void {
  core.react(() => {
    if (!takesPart(core.view.get().state)) core.setLine(null);
  });
}

/** In the background too: the other side's hang-up has to be heard there. */
export function holdStreamOpen(core: CallCore): void {
  during(
    core,
    () => isLive(core.view.get().state) || null,
    () => core.services.stream.keepOpen(),
  );
}

/** Leaves a mark of the call that the member takes part in here. One of the app's former run stays until then. */
export function markCall(core: CallCore): void {
  const { mark } = core.services;
  let marked = "";
  core.react(() => {
    const { phase, call, muted, cameraOff } = core.view.get().state;
    const held = phase === "outgoing" || isTalking(phase) ? call : null;
    const subject = held ? `${held.id} ${muted} ${cameraOff}` : "";
    if (subject === marked) return;
    marked = subject;
    if (!held) return mark.set(null);
    const former = mark.get();
    const lastSeq = former?.callId === held.id ? former.lastSeq : 0;
    mark.set({ callId: held.id, lastSeq, muted, cameraOff });
  });
}

const ASK_AGAIN_MS = 5000;

/**
 * While a call rings or is interrupted, the server is asked for it now and then: a stream that has silently broken
 * would leave the caller waiting for an answer that was given, and the phone ringing for a caller who has given up.
 */
export function askWhileWaiting(
  core: CallCore,
  ending: CallEnding,
  pendingAnswer: PendingCallAnswer,
  sync: () => Promise<void>,
): void {
  let watched: string | null = null;
  let timer: ReturnType<typeof setInterval> | undefined;

  core.react(() => {
    const { phase, call, reconnecting } = core.view.get().state;
    const rings = phase === "incoming" || phase === "outgoing";
    const waiting = call && (rings || reconnecting) ? `${phase} ${call.id}` : null;
    const subject = waiting ?? (pendingAnswer.hasPending() ? "answer" : null);
    if (subject === watched) return;
    watched = subject;
    clearInterval(timer);
    if (subject === null) return;
    // Mostly the other side has hung up, and the news of it is late.
    if (reconnecting) void sync();
    const since = performance.now();
    timer = setInterval(() => {
      // Without a connection nobody would ever end it.
      const isStale = performance.now() - since >= STALE_RING_AFTER_MS;
      if (isStale && rings) void ending.giveUp();
      else if (isStale) pendingAnswer.clear();
      else void sync();
    }, ASK_AGAIN_MS);
  });
}

/** Someone who rang while the member was in a call, maybe one that was only thought to go on, was not heard. */
export function askAfterCall(core: CallCore, sync: () => Promise<void>): void {
  let hadEnded = false;
  core.react(() => {
    const { phase } = core.view.get().state;
    const isFree = phase === "idle" && hadEnded;
    hadEnded = phase === "ended";
    if (isFree) void sync();
  });
}
