import { onCandidateNews, tellOfCandidate } from "./candidate-news";
import type { UnionDecision } from "./records";
import { createUnionApi, type UnionApi } from "./union-api";

import { ApiError, FormerMemberError, type ApiClient } from "@/shell/api/api-client";
import { isRefusal } from "@/shell/api/refusal";
import { ensureDone } from "@/shell/api/send-once";
import { cameOnline } from "@/shell/connectivity/connectivity";
import { onConnectivityChange } from "@/shell/connectivity/use-connectivity";
import type { SessionValue } from "@/shell/session/session-context";
import { settleWithin } from "@/shell/settle-within";
import { createStore, type ReadableStore } from "@/shell/store";

export type Swipe = {
  userId: string;
  decision: UnionDecision;
  /** What stands when this one is taken back, or refused. */
  former: UnionDecision | null;
};

type SwipeListener = {
  onSaved: (matched: boolean) => void;
  /** Given up; or without an answer, told once: then the swipe is sent again and may still be saved. */
  onFailed: (error: unknown, isGivenUp: boolean) => void;
};

type OutboxState = {
  /** Something is on its way, or waits to be sent again. */
  busy: boolean;
  /** How many swipes were made: by so many the portal's list of candidates gets shorter. */
  taken: number;
  /** The one that an undo takes back; null when there is none, or none that is known for sure. */
  lastSaved: Swipe | null;
};

export type SwipeOutbox = ReadableStore<OutboxState> & {
  send: (swipe: Swipe, listener: SwipeListener) => void;
  /** Does nothing while busy. Tells whose card is to come back. */
  undo: () => Promise<string | null>;
  /** Until the next swipe is saved there is nothing to take back. */
  forgetLast: () => void;
  /** Those on their way, oldest first. */
  unsaved: () => readonly Swipe[];
  /**
   * Nothing that waits for this member is sent any more. Done when what was on its way to the portal has ended, or will
   * hardly arrive any more.
   */
  withdraw: (userId: string) => Promise<void>;
  /** Done when every swipe is saved or refused; fails when they can't get through now. */
  allSaved: () => Promise<void>;
};

type Waiting = Swipe &
  Partial<SwipeListener> & { isTold: boolean; tries: number; breaksSince: number | null };

const SEND_AGAIN_MS = [2000, 5000, 15_000] as const;
const LONGEST_WAIT_MS = 30_000;
/** One swipe over which the portal breaks every time must not hold up the others for ever. */
const GIVE_UP_AFTER_MS = 60_000;
/** On a line that has fallen silent, whoever declines or blocks somebody would wait for half a minute. */
const UNDER_WAY_LIMIT_MS = 5000;

/**
 * Saves swipes one after another, so that the last one saved is the last one made. It goes on when the deck is closed,
 * and ends with the sign-in: what waits then is never sent for another member.
 */
export function createSwipeOutbox(
  unionApi: Pick<UnionApi, "swipe" | "undoLastSwipe" | "userCard">,
  isSignedIn: () => boolean,
): SwipeOutbox {
  const state = createStore<OutboxState>({ busy: false, taken: 0, lastSaved: null });
  const line: Waiting[] = [];
  let askers: { resolve: () => void; reject: (error: unknown) => void }[] = [];
  let endPause = () => {};
  /** The latest request, also when its swipe has been overtaken since. */
  let underWay = { userId: "", ended: Promise.resolve() };

  const change = (part: Partial<OutboxState>) => state.set({ ...state.get(), ...part });

  async function work(): Promise<void> {
    for (let swipe = line[0]; swipe && isSignedIn(); swipe = line[0]) {
      underWay = { userId: swipe.userId, ended: save(swipe) };
      await underWay.ended;
      if (line[0] === swipe) await pause(SEND_AGAIN_MS[swipe.tries - 1] ?? LONGEST_WAIT_MS);
    }
    line.length = 0;
    change({ busy: false });
    answerAskers(isSignedIn() ? null : new FormerMemberError());
  }

  /** Unless the member has decided anew meanwhile. */
  function tellOfFormer({ userId, former }: Swipe): void {
    if (line.every((other) => other.userId !== userId)) {
      tellOfCandidate({ kind: "decided", userId, decision: former });
    }
  }

  function leaveLine(swipe: Waiting): void {
    if (line.includes(swipe)) line.splice(line.indexOf(swipe), 1);
  }

  /** It won't be saved. */
  function giveUp(swipe: Waiting, error: unknown): void {
    leaveLine(swipe);
    tellOfFormer(swipe);
    swipe.onFailed?.(error, true);
  }

  /** What is decided on somebody later counts more than a swipe that still waits. */
  function overtake(userId: string): Waiting[] {
    const overtaken = line.filter((swipe) => swipe.userId === userId);
    overtaken.forEach(leaveLine);
    if (overtaken.length > 0) endPause();
    return overtaken;
  }

  onCandidateNews(({ kind, userId }) => {
    if (kind !== "decided") overtake(userId);
  });

  /** A swipe without a clear answer stays the first in the line. */
  async function save(swipe: Waiting): Promise<void> {
    const { userId, decision, former } = swipe;
    swipe.tries += 1;
    try {
      const { matched } = await unionApi.swipe({ toUserId: userId, decision });
      leaveLine(swipe);
      // Too late to overtake it: an undo of the later one brings this one back.
      for (const later of line) if (later.userId === userId) later.former = decision;
      change({ lastSaved: { userId, decision, former } });
      swipe.onSaved?.(matched);
    } catch (error) {
      // It may have been saved all the same, so nobody knows what an undo would take back.
      if (!isRefusal(error)) change({ lastSaved: null });
      if (!line.includes(swipe)) return;
      if (isRefusal(error)) {
        giveUp(swipe, error);
        return;
      }
      if (error instanceof ApiError && error.status === 500) swipe.breaksSince ??= performance.now();
      // Those behind it don't get through either.
      for (const waiting of line.filter(({ isTold }) => !isTold)) {
        waiting.isTold = true;
        waiting.onFailed?.(error, false);
      }
      answerAskers(error);
      if (swipe.breaksSince !== null && performance.now() - swipe.breaksSince >= GIVE_UP_AFTER_MS)
        giveUp(swipe, error);
    }
  }

  /** Over at once for whoever waits, for a new swipe, and when the connection is back. */
  async function pause(ms: number): Promise<void> {
    const stop = onConnectivityChange((before, now) => {
      if (cameOnline(before, now)) endPause();
    });
    await new Promise<void>((resolve) => {
      const timer = setTimeout(resolve, ms);
      endPause = () => {
        clearTimeout(timer);
        resolve();
      };
    });
    stop();
  }

  function answerAskers(failure: unknown): void {
    const answered = askers;
    askers = [];
    for (const { resolve, reject } of answered) {
      if (failure === null) resolve();
      else reject(failure);
    }
  }

  return {
    get: state.get,
    subscribe: state.subscribe,

    send(swipe, listener) {
      const { busy, taken } = state.get();
      const { former } = overtake(swipe.userId)[0] ?? swipe;
      line.push({ ...swipe, former, ...listener, isTold: false, tries: 0, breaksSince: null });
      change({ busy: true, taken: taken + 1 });
      tellOfCandidate({ kind: "decided", userId: swipe.userId, decision: swipe.decision });
      if (busy) endPause();
      else void work();
    },

    async undo() {
      const { busy, lastSaved } = state.get();
      if (busy || !lastSaved) return null;
      // New swipes wait behind it: sent at once, they might be what the portal takes back. And what is decided on its
      // member meanwhile overtakes it, so that it isn't sent again over that.
      const swipe: Waiting = { ...lastSaved, isTold: true, tries: 0, breaksSince: null };
      line.push(swipe);
      change({ busy: true });
      try {
        const { userId, former } = lastSaved;
        // The swipe sent again, as below, would ask somebody anew whom the member has just let go.
        await ensureDone(
          unionApi.undoLastSwipe(),
          async () => (await unionApi.userCard(userId)).myDecision === former,
        );
        change({ lastSaved: null });
        if (line.includes(swipe)) {
          leaveLine(swipe);
          tellOfFormer(swipe);
        }
        return userId;
      } catch (error) {
        // Taken back or not? Sent again, the swipe stands either way.
        if (isRefusal(error)) leaveLine(swipe);
        else change({ lastSaved: null });
        throw error;
      } finally {
        void work();
      }
    },

    forgetLast: () => change({ lastSaved: null }),
    unsaved: () => line,
    async withdraw(userId) {
      overtake(userId).forEach(tellOfFormer);
      if (underWay.userId === userId) await settleWithin(underWay.ended, UNDER_WAY_LIMIT_MS);
    },

    allSaved() {
      if (!state.get().busy) return Promise.resolve();
      return new Promise((resolve, reject) => {
        askers.push({ resolve, reject });
        endPause();
      });
    },
  };
}

const outboxes = new WeakMap<ApiClient, { signIn: unknown; outbox: SwipeOutbox }>();

type Session = Pick<SessionValue, "api" | "signInMark" | "registerBeforeSignOut">;

/** One for each sign-in, for as long as it lasts. */
export function swipeOutboxOf({ api, signInMark, registerBeforeSignOut }: Session): SwipeOutbox {
  const signIn = signInMark();
  const existing = outboxes.get(api);
  if (existing && existing.signIn === signIn) return existing.outbox;
  const outbox = createSwipeOutbox(createUnionApi(api), () => signInMark() === signIn);
  outboxes.set(api, { signIn, outbox });
  const stop = registerBeforeSignOut(() => {
    stop();
    return outbox.allSaved();
  });
  return outbox;
}
