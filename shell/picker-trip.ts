import { onAppPhaseChange } from "@/platform/app-state";
import { tripMemory } from "@/platform/trip-memory";

/** What the member is choosing for: a conversation, or whatever else takes pictures. */
const KEY = "tk.choosingFor";

/** A photo from a cloud may take longer to come. It is still welcome then, but nobody need wait for it. */
const HANDOVER_LIMIT_MS = 60_000;

/** For whoever wanted to take a picture. */
export const CAMERA_REFUSED = "Нет доступа к камере. Разрешите доступ в настройках телефона.";

type Listeners = {
  /** The member sees the screen again, or not; what was chosen is yet to come. */
  onReturn: (isBack: boolean) => void;
  onOverdue: () => void;
};

/** Sends the member to a picker, which fills the screen and may cost the app its life. */
export async function chooseFor<T>(
  purpose: string,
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
  tripMemory.set(KEY, purpose);
  try {
    return await pick();
  } finally {
    tripMemory.set(KEY, null);
    stopListening();
    clearTimeout(limit);
  }
}

/** What was chosen before the app ended is not for the next member. */
export function forgetChoice(): void {
  tripMemory.set(KEY, null);
}

/** Whether the app ended while the member was choosing for this. */
export function wasChoosingFor(purpose: string): boolean {
  return tripMemory.get(KEY) === purpose;
}
