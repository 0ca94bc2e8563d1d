import { tellOfCandidate, type CandidateNews } from "../candidate-news";
import type { RequestAnswer, UnionUserCard } from "../records";
import { describeUnionError, isNotFound, isOutOfDate, reportUnionError, type UnionApi } from "../union-api";
import { afterAction, candidateStep, type CandidateStep } from "./candidate-step";

import { ensureDone } from "@/shell/api/send-once";
import { createLoadedRecord, trackChange, type LoadedRecord } from "@/shell/loaded-record";
import { createStore, type ReadableStore } from "@/shell/store";

export type CandidateAction = "connect" | "accept" | "decline" | "write" | "block";

const FALLBACKS: Readonly<Record<CandidateAction, string>> = {
  connect: "Не удалось отправить запрос.",
  accept: "Не удалось ответить на заявку.",
  decline: "Не удалось ответить на заявку.",
  write: "Не удалось открыть переписку.",
  block: "Не удалось заблокировать.",
};

type CardChange = Exclude<CandidateAction, "write" | "block">;
/** What the card offers once the portal has it. */
const STEPS_AFTER: Readonly<Record<CardChange, readonly CandidateStep["kind"][]>> = {
  connect: ["waiting", "write"],
  accept: ["write"],
  decline: ["connect"],
};

type CardFailure = { kind: "unavailable" } | { kind: "failed"; message: string };
export type CandidateCard = LoadedRecord<UnionUserCard, CardFailure>;

export function createCandidateCard(unionApi: Pick<UnionApi, "userCard">, userId: string): CandidateCard {
  return createLoadedRecord(
    () => unionApi.userCard(userId),
    (error): CardFailure =>
      isNotFound(error)
        ? { kind: "unavailable" }
        : { kind: "failed", message: describeUnionError(error, "Не удалось открыть анкету.") },
  );
}

type ActionsState = {
  running: CandidateAction | null;
  /** Why the last one failed. */
  error: string | null;
  /** The member is asked whether they mean to block. */
  asking: boolean;
  /** They do: it goes out as soon as nothing else runs, whether the question is still shown or not. */
  blocking: boolean;
};

export type ActionFailure = {
  cause: unknown;
  message: string;
  /** Says what failed as well, for whoever has left the button behind. */
  report: string;
};
/** Null unless the action ran and failed. */
type Ended = Promise<ActionFailure | null>;

function describeFailure(action: CandidateAction, cause: unknown): ActionFailure {
  const fallback = FALLBACKS[action];
  return {
    cause,
    message: describeUnionError(cause, fallback),
    report: reportUnionError(cause, fallback),
  };
}

export type CandidateActions = ReadableStore<ActionsState> & {
  connect: () => Ended;
  answer: (requestId: string, answer: RequestAnswer) => Ended;
  /** `open` is told whether the conversation is still wanted when it is there. */
  write: (open: (wanted: () => boolean) => Promise<void>) => Ended;
  askToBlock: () => void;
  stopAsking: () => void;
  block: (onBlocked: () => void) => Ended;
};

/** What the viewer does with one member: one thing at a time. Further presses are ignored, but never a confirmed block. */
export function createCandidateActions(
  unionApi: Pick<UnionApi, "createConnection" | "respond" | "block" | "blocks">,
  userId: string,
  card: CandidateCard,
): CandidateActions {
  const state = createStore<ActionsState>({ running: null, error: null, asking: false, blocking: false });
  const patch = (part: Partial<ActionsState>) => state.set({ ...state.get(), ...part });
  let former: Ended = Promise.resolve(null);

  const perform = async (action: CandidateAction, send: () => Promise<void>): Ended => {
    patch({ running: action, error: null });
    const failure = await send().then(
      () => null,
      (cause: unknown) => describeFailure(action, cause),
    );
    patch({ running: null, error: failure?.message ?? null });
    return failure;
  };
  const run = (action: CandidateAction, send: () => Promise<void>): Ended => {
    const { running, blocking } = state.get();
    if (running !== null || blocking) return Promise.resolve(null);
    former = perform(action, send);
    return former;
  };
  const showsDone = async (action: CardChange) => {
    await card.load();
    const { data } = card.get();
    return data !== null && STEPS_AFTER[action].includes(candidateStep(data, false).kind);
  };
  const change = (action: CardChange, request: () => Promise<void>, news: CandidateNews): Ended =>
    run(action, async () => {
      try {
        await trackChange(ensureDone(request(), () => showsDone(action)));
      } catch (error) {
        // A like from the deck that was still on its way may have answered it first.
        if (!isOutOfDate(error) || !(await showsDone(action))) throw error;
      }
      tellOfCandidate(news);
      const { data } = card.get();
      if (data) card.take(afterAction(data, action));
      void card.load();
    });

  return {
    get: state.get,
    subscribe: state.subscribe,
    connect: () =>
      change("connect", () => unionApi.createConnection({ toUserId: userId }), { kind: "requested", userId }),
    answer: (requestId, answer) =>
      change(answer, () => unionApi.respond(requestId, answer), {
        kind: "answered",
        userId,
        requestId,
        answer,
      }),
    write: (open) =>
      run("write", () =>
        open(() => {
          const { asking, blocking } = state.get();
          return !asking && !blocking;
        }),
      ),
    askToBlock: () => patch({ asking: true }),
    stopAsking: () => patch({ asking: false }),
    async block(onBlocked) {
      if (state.get().blocking) return null;
      patch({ blocking: true });
      await former;
      const failure = await perform("block", async () => {
        const isBlocked = async () =>
          (await unionApi.blocks()).blocked.some((member) => member.userId === userId);
        await trackChange(ensureDone(unionApi.block(userId), isBlocked));
        tellOfCandidate({ kind: "blocked", userId });
      });
      patch({ asking: false });
      // Whoever is blocked stays so: there is nothing more to do here.
      if (failure === null) onBlocked();
      else patch({ blocking: false });
      return failure;
    },
  };
}
