import { useRef, useState } from "react";

import { DOUBLE_PRESS_MS } from "./double-press";

type SingleAction = {
  busy: boolean;
  /** Does nothing while an action runs. The action deals with its failures itself. */
  run: (action: () => Promise<void>) => void;
};

/** For buttons whose action must not run twice at once, or twice for a double press, however quick it is. */
export function useSingleAction(): SingleAction {
  // The second press may come before the first one is drawn.
  const running = useRef(false);
  const [busy, setBusy] = useState(false);

  const start = async (action: () => Promise<void>) => {
    if (running.current) return;
    running.current = true;
    setBusy(true);
    await Promise.all([action(), new Promise((resolve) => setTimeout(resolve, DOUBLE_PRESS_MS))]);
    running.current = false;
    setBusy(false);
  };
  return { busy, run: (action) => void start(action) };
}
