import { useEffect } from "react";

import { setKeepScreenOn, setProximitySensor } from "@/platform/in-call-audio";

/** On while anyone holds it: of two calls, the screen of one may open before that of the other has gone. */
function heldSwitch(turn: (on: boolean) => void): () => () => void {
  let holders = 0;
  return () => {
    holders += 1;
    if (holders === 1) turn(true);
    return () => {
      holders -= 1;
      if (holders === 0) turn(false);
    };
  };
}

const holdScreenOn = heldSwitch(setKeepScreenOn);
const holdProximitySensor = heldSwitch(setProximitySensor);

/** The phone stays awake for a picture, and goes dark at the ear. */
export function useScreenInCall({ awake, atTheEar }: { awake: boolean; atTheEar: boolean }): void {
  useEffect(() => (awake ? holdScreenOn() : undefined), [awake]);
  useEffect(() => (atTheEar ? holdProximitySensor() : undefined), [atTheEar]);
}
