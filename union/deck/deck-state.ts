import type { RecommendationItem, UnionDecision } from "../records";

export type SwipeDirection = "left" | "right" | "up";

/** A decision by button. The card flies off once for each new `nonce` that carries its own member. */
export type SwipeCommand = { direction: SwipeDirection; userId: string; nonce: number };

/** Always read against the candidates of the moment: they grow by pages, and lose whoever was blocked. */
export type DeckState = {
  /** Who left the deck since it was opened, oldest first. */
  decided: readonly string[];
  /** The place of the shown card among those left in the deck. */
  cursor: number;
  /** Whose card it is: it stays, wherever its place moves. */
  shownId: string | null;
};

export type DeckAction =
  | { type: "decide"; userId: string }
  | { type: "browse"; delta: number }
  | { type: "undo"; userId: string }
  | { type: "reset" };

export type DeckView = {
  visible: readonly RecommendationItem[];
  current: RecommendationItem | null;
  next: RecommendationItem | null;
  /** Counted from one; 0 in an empty deck. */
  position: number;
  canBrowseBack: boolean;
  canBrowseForward: boolean;
};

type Items = readonly RecommendationItem[];

export const TOAST_MS = 2200;

export const DECISIONS: Record<SwipeDirection, UnionDecision> = {
  left: "pass",
  right: "like",
  up: "superlike",
};

export function initialDeckState(items: Items, initialIndex = 0): DeckState {
  return showAt(items, [], initialIndex);
}

export function visibleItems(items: Items, { decided }: Pick<DeckState, "decided">): Items {
  if (decided.length === 0) return items;
  const gone = new Set(decided);
  return items.filter(({ user }) => !gone.has(user.id));
}

export function deckView(items: Items, state: DeckState): DeckView {
  const visible = visibleItems(items, state);
  const cursor = cursorIn(visible, state);
  return {
    visible,
    current: visible[cursor] ?? null,
    next: visible[cursor + 1] ?? null,
    position: visible.length === 0 ? 0 : cursor + 1,
    canBrowseBack: cursor > 0,
    canBrowseForward: cursor < visible.length - 1,
  };
}

export function deckReducer(items: Items, state: DeckState, action: DeckAction): DeckState {
  const visible = visibleItems(items, state);
  const cursor = cursorIn(visible, state);
  switch (action.type) {
    case "decide": {
      const place = indexOf(visible, action.userId);
      if (place < 0) return state;
      const decided = [...state.decided, action.userId];
      // Another card that is shown by now stays.
      return showAt(visibleItems(items, { decided }), decided, place < cursor ? cursor - 1 : cursor);
    }
    case "browse": {
      const wanted = cursor + action.delta;
      return visible[wanted] ? showAt(visible, state.decided, wanted) : state;
    }
    case "undo": {
      if (!state.decided.includes(action.userId)) return state;
      const decided = state.decided.filter((userId) => userId !== action.userId);
      const restored = visibleItems(items, { decided });
      return showAt(restored, decided, indexOf(restored, action.userId));
    }
    case "reset":
      return initialDeckState(items);
  }
}

/** The words for a saved decision; a pass goes without any. */
export function swipeResultMessage(decision: UnionDecision, matched: boolean): string | null {
  if (decision === "pass") return null;
  if (matched) return "Взаимно! Чат открыт";
  return decision === "superlike" ? "Суперлайк отправлен" : "Запрос отправлен";
}

export type BurstRay = { dx: number; dy: number; delayMs: number };

/** Where the dots of a burst fly, in points from its centre. */
export function burstRays(count: number, radius: number): BurstRay[] {
  if (count <= 0 || radius <= 0) return [];
  return Array.from({ length: count }, (_, index) => {
    const angle = (2 * Math.PI * index) / count;
    const length = radius * (0.6 + (0.36 * ((5 * index) % 7)) / 6);
    return { dx: Math.cos(angle) * length, dy: Math.sin(angle) * length, delayMs: (index % 4) * 50 };
  });
}

function showAt(visible: Items, decided: readonly string[], place: number): DeckState {
  const cursor = Math.max(0, Math.min(place, visible.length - 1));
  return { decided, cursor, shownId: visible[cursor]?.user.id ?? null };
}

/** Whose card left the candidates makes room for the one that followed. */
function cursorIn(visible: Items, { cursor, shownId }: DeckState): number {
  const place = shownId === null ? -1 : indexOf(visible, shownId);
  return place >= 0 ? place : Math.max(0, Math.min(cursor, visible.length - 1));
}

function indexOf(items: Items, userId: string): number {
  return items.findIndex(({ user }) => user.id === userId);
}
