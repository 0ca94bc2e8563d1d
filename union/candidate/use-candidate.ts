import { useEffect, useState } from "react";

import { tellOfCandidate } from "../candidate-news";
import type { RequestAnswer } from "../records";
import { useSwipeOutbox } from "../use-swipe-outbox";
import { useUnionApi } from "../use-union-api";
import { backToFeed } from "./back-to-feed";
import { createCandidateActions, createCandidateCard, type ActionFailure } from "./candidate-actions";
import { candidateStep } from "./candidate-step";

import { useDirectChat } from "@/chat/use-direct-chat";
import { useReloadWhenOnline } from "@/shell/connectivity/use-connectivity";
import { useSession } from "@/shell/session/session-context";
import { useStore } from "@/shell/store";
import { confirmTap } from "@/shell/ui/haptics";
import { useLateFailure } from "@/shell/use-late-failure";
import { useWhenInFront } from "@/shell/use-when-in-front";

/** One member's card, and what the viewer does with them. The screen is keyed by the id. */
export function useCandidate(userId: string) {
  const { user } = useSession();
  const unionApi = useUnionApi();
  const openChat = useDirectChat();
  const whenInFront = useWhenInFront();
  const tellLate = useLateFailure("Знакомства");
  const [record] = useState(() => createCandidateCard(unionApi, userId));
  const outbox = useSwipeOutbox();
  const [actions] = useState(() => {
    // A waiting pass would take the request back, a waiting like would reach whoever is declined or blocked.
    const insteadOfSwipes =
      <Args extends unknown[]>(send: (...args: Args) => Promise<void>) =>
      async (...args: Args) => {
        await outbox.withdraw(userId);
        await send(...args);
      };
    const { createConnection, respond, block, blocks } = unionApi;
    return createCandidateActions(
      {
        createConnection: insteadOfSwipes(createConnection),
        respond: insteadOfSwipes(respond),
        block: insteadOfSwipes(block),
        blocks,
      },
      userId,
      record,
    );
  });
  const { data: card, error: loadError, loading } = useStore(record);
  const { running, blocking, asking, error } = useStore(actions);

  const isGone = loadError?.kind === "unavailable";
  useEffect(() => {
    if (isGone) tellOfCandidate({ kind: "removed", userId });
  }, [isGone, userId]);

  const load = () => void record.load();
  useEffect(() => void record.load(), [record]);
  useReloadWhenOnline(loadError?.kind === "failed", load);

  const own = card !== null && user?.id === card.user.id;
  const told = (ended: Promise<ActionFailure | null>) =>
    void ended.then((failure) => failure && tellLate(failure.cause, failure.report));

  return {
    card,
    own,
    step: card && candidateStep(card, own),
    loadError,
    loading,
    load,
    running,
    busy: running !== null || blocking,
    actionError: error,
    connect() {
      confirmTap();
      told(actions.connect());
    },
    answer(requestId: string, answer: RequestAnswer) {
      if (answer === "accept") confirmTap();
      told(actions.answer(requestId, answer));
    },
    write() {
      confirmTap();
      void actions.write((wanted) => openChat(userId, wanted));
    },
    asking,
    blocking,
    askToBlock: actions.askToBlock,
    stopAsking: actions.stopAsking,
    block: () => told(actions.block(() => whenInFront(backToFeed))),
  };
}

export type Candidate = ReturnType<typeof useCandidate>;
