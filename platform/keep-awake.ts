import { activateKeepAwakeAsync, deactivateKeepAwake } from "expo-keep-awake";

let holds = 0;

/** Keeps the screen on until the result is called. Where that can't be done it goes dark as usual. */
export function keepScreenOn(): () => void {
  const tag = `hold-${(holds += 1)}`;
  const held = activateKeepAwakeAsync(tag).catch(() => undefined);
  return () => void held.then(() => deactivateKeepAwake(tag)).catch(() => undefined);
}
