import { NavigationContext } from "expo-router/react-navigation";
import { use, useEffect, useEffectEvent } from "react";

import { addListener } from "../listeners";
import { createStore, type ReadableStore } from "../store";

const closings = new Set<() => void>();
const count = createStore(0);

/** How many are open. */
export const openOverlays: ReadableStore<number> = count;

/**
 * While it is open, the overlay closes with all others, and with its screen: it would lie above the next one, which a
 * notification has opened perhaps, and answer no press there.
 */
export function useClosedWithOthers(isOpen: boolean, onClose: () => void): void {
  const navigation = use(NavigationContext);
  const close = useEffectEvent(onClose);
  useEffect(() => (isOpen ? closeWithOthers(() => close()) : undefined), [isOpen]);
  useEffect(
    () => (isOpen ? navigation?.addListener("blur", () => close()) : undefined),
    [isOpen, navigation],
  );
}

/** The result says that it is no longer open. */
function closeWithOthers(close: () => void): () => void {
  const stop = addListener(closings, close);
  count.set(closings.size);
  return () => {
    stop();
    count.set(closings.size);
  };
}

/**
 * Closes every dialog, sheet and menu, as the system's back action would. They are windows of their own: a call
 * would ring and open beneath them, and a locked phone would show them.
 */
export function closeOverlays(): void {
  for (const close of [...closings]) close();
}
