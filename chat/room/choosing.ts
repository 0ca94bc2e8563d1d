import { onAppPhaseChange } from "@/platform/app-state";
import { tripMemory } from "@/platform/trip-memory";

/** The conversation for which the member is choosing. */
const KEY = "tk.choosingFor";

/** A photo from a cloud may take longer to come. It is still welcome then, but nobody need wait for it. */
const HANDOVER_LIMIT_MS = 60_000;

type Listeners = {
  /** The member sees the room again, or not; what was chosen is yet to come. */
  onReturn: (isBack: boolean) => void;
  onOverdue: () => void;
};

/** Sends the member to a picker, which fills the screen and may cost the app its life. */
export async function chooseFor<T>(
  conversationId: string,
  pick: () => Promise<T>,
  { onReturn, onOverdue }: Listeners,
): Promise<T> {
  let limit: ReturnType<typeof setTimeout> | undefined;
  const stopListening = onAppPhaseChange((phase) => {
    clearTimeout(limit);
    onReturn(phase === "active");
    if (phase === "active") limit = setTimeout(giveUp, HANDOVER_LIMIT_MS);
  });
  function giveUp(): void {
    stopListening();
    onOverdue();
  }
  tripMemory.set(KEY, conversationId);
  try {
    return await pick();
  } finally {
    tripMemory.set(KEY, null);
    stopListening();
    clearTimeout(limit);
  }
}

/** Whether the app ended while the member was choosing for this conversation. */
export function wasChoosingFor(conversationId: string): boolean {
  return tripMemory.get(KEY) === conversationId;
}
