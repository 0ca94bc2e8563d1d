import { useEffect, useEffectEvent, useReducer, useRef, useState } from "react";

import { tellOfCandidate } from "../candidate-news";
import type { RecommendationItem } from "../records";
import { describeUnionError, isNotFound, reportUnionError, type UnionApi } from "../union-api";
import { useSwipeOutbox } from "../use-swipe-outbox";
import {
  DECISIONS,
  deckReducer,
  deckView,
  initialDeckState,
  swipeResultMessage,
  type DeckAction,
  type DeckState,
  type SwipeCommand,
  type SwipeDirection,
} from "./deck-state";

import { ensureDone } from "@/shell/api/send-once";
import { DOUBLE_PRESS_MS } from "@/shell/double-press";
import { useStore } from "@/shell/store";
import { confirmTap } from "@/shell/ui/haptics";
import { useLateFailure } from "@/shell/use-late-failure";
import { useSingleAction } from "@/shell/use-single-action";

export type DeckInput = {
  /** Everyone who is loaded, in order. */
  items: readonly RecommendationItem[];
  /** Whose card is shown first. */
  initialIndex: number;
  unionApi: UnionApi;
  hasMore: boolean;
  loadingMore: boolean;
  /** Why the next page failed. Then only the member's press asks for it again. */
  moreError: string | null;
  onNeedMore: () => void;
  /** The portal has begun a new round. Done when the feed has loaded: null, or the words for what failed. */
  onNewCycle: () => Promise<string | null>;
};

type Toast = { message: string; celebrate: boolean; nonce: number };
/** `swipeOf` names the member whose swipe it tells of: that one may still get through. */
type Failure = { message: string; swipeOf: string | null };

/** With so few cards left the next page is asked for. */
const FEW_CARDS = 4;

/** One opening of the deck: its cards, and what the member does with them. */
export function useSwipeDeck(input: DeckInput) {
  const { items, initialIndex, unionApi, hasMore, loadingMore, moreError, onNeedMore, onNewCycle } = input;
  const outbox = useSwipeOutbox();
  const { busy: isSaving, lastSaved } = useStore(outbox);
  const [state, change] = useReducer(
    (latest: DeckState, action: DeckAction) => deckReducer(items, latest, action),
    undefined,
    () => initialDeckState(items, initialIndex),
  );
  const view = deckView(items, state);
  const { current } = view;

  const [command, setCommand] = useState<SwipeCommand | null>(null);
  const [expanded, setExpanded] = useState(false);
  const [breakdownOpen, setBreakdownOpen] = useState(false);
  const [failure, setFailure] = useState<Failure | null>(null);
  const [toast, setToast] = useState<Toast | null>(null);
  const undoing = useSingleAction();
  const archiving = useSingleAction();
  const cycling = useSingleAction();
  const tellLate = useLateFailure("Знакомства");

  // All three are about the shown card. A command whose card was browsed away would block the buttons for good.
  const currentId = current?.user.id ?? null;
  const [shownId, setShownId] = useState(currentId);
  if (shownId !== currentId) {
    setShownId(currentId);
    setCommand(null);
    setExpanded(false);
    setBreakdownOpen(false);
  }

  const remaining = view.visible.length - Math.max(0, view.position - 1);
  const needMore = useEffectEvent(() => {
    if (hasMore && !loadingMore && moreError === null && remaining <= FEW_CARDS) onNeedMore();
  });
  useEffect(() => needMore(), [remaining, hasMore, loadingMore, moreError]);

  const fail = (error: unknown, fallback: string, swipeOf: string | null = null) =>
    setFailure({ message: describeUnionError(error, fallback), swipeOf });
  /** Whoever has closed the deck believes it done. */
  const failAtAnyTime = (error: unknown, fallback: string) => {
    fail(error, fallback);
    tellLate(error, reportUnionError(error, fallback));
  };
  const announce = (message: string, celebrate: boolean) =>
    setToast({ message, celebrate, nonce: Date.now() });

  const commands = useRef(0);
  // A quick card is gone before the second half of a double press, and an answer may change the card just before a
  // press: either would decide on somebody unseen.
  const unseenSince = useRef(-Infinity);
  useEffect(() => {
    // The deck opens by itself, maybe under a finger that has waited for it.
    unseenSince.current = performance.now();
  }, []);
  const isUnseen = () => performance.now() - unseenSince.current < DOUBLE_PRESS_MS;
  const showAnother = (action: DeckAction) => {
    unseenSince.current = performance.now();
    change(action);
  };

  function decide(direction: SwipeDirection): void {
    if (!current || command || isUnseen()) return;
    if (direction !== "left") confirmTap();
    commands.current += 1;
    unseenSince.current = performance.now();
    setCommand({ direction, userId: current.user.id, nonce: commands.current });
  }

  function takeSwipe(userId: string, direction: SwipeDirection): void {
    const decision = DECISIONS[direction];
    const former = items.find(({ user }) => user.id === userId)?.myDecision ?? null;
    change({ type: "decide", userId });
    setFailure(null);
    outbox.send(
      { userId, decision, former },
      {
        onSaved: (matched) => {
          setFailure((shown) => (shown?.swipeOf === userId ? null : shown));
          const message = swipeResultMessage(decision, matched);
          if (message !== null) announce(message, matched);
        },
        onFailed: (error, isGivenUp) => {
          fail(error, "Не удалось сохранить выбор.", userId);
          // Nobody waits for the outcome of a pass.
          if (isGivenUp && decision !== "pass") {
            tellLate(error, reportUnionError(error, "Запрос не отправлен."));
          }
          // They have hidden their profile, or blocked the member: the feed lets go of them too.
          if (isNotFound(error)) tellOfCandidate({ kind: "removed", userId });
        },
      },
    );
  }

  // Whoever was blocked meanwhile is no longer among the items.
  const canUndo =
    !isSaving &&
    lastSaved !== null &&
    state.decided.includes(lastSaved.userId) &&
    items.some(({ user }) => user.id === lastSaved.userId);

  const undo = () =>
    undoing.run(async () => {
      setFailure(null);
      try {
        const userId = await outbox.undo();
        if (userId === null) return;
        setToast(null);
        showAnother({ type: "undo", userId });
      } catch (error) {
        failAtAnyTime(error, "Не удалось вернуть анкету.");
      }
    });

  function archive(): void {
    // A card on its way out was decided on: the press is meant for the next one, which isn't there yet.
    if (!current || command || isUnseen()) return;
    const userId = current.user.id;
    archiving.run(async () => {
      setFailure(null);
      try {
        // A like that went out meanwhile would reach whom the member puts away.
        await outbox.withdraw(userId);
        await ensureDone(unionApi.archive(userId), async () =>
          (await unionApi.archiveList()).items.some(({ user }) => user.id === userId),
        );
      } catch (error) {
        failAtAnyTime(error, "Не удалось убрать в архив.");
        return;
      }
      outbox.forgetLast();
      showAnother({ type: "decide", userId });
      tellOfCandidate({ kind: "removed", userId });
      announce("Убрано в архив. Вернуть можно в «Скрытых»", false);
    });
  }

  const startNewCycle = () =>
    cycling.run(async () => {
      setFailure(null);
      try {
        // A pass that is saved after the new round has begun would be missing from it.
        await outbox.allSaved();
        await unionApi.newCycle();
      } catch (error) {
        failAtAnyTime(error, "Не удалось начать круг заново.");
        return;
      }
      outbox.forgetLast();
      const message = await onNewCycle();
      if (message === null) change({ type: "reset" });
      else setFailure({ message, swipeOf: null });
    });

  return {
    view,
    command,
    decide,
    takeSwipe,
    browse: (delta: -1 | 1) => change({ type: "browse", delta }),
    expanded,
    setExpanded,
    breakdownOpen,
    setBreakdownOpen,
    error: failure?.message ?? null,
    toast,
    endToast: () => setToast(null),
    undo: { run: undo, busy: undoing.busy, allowed: canUndo },
    archive: { run: archive, busy: archiving.busy },
    newCycle: { run: startNewCycle, busy: cycling.busy },
  };
}
