import type { GroupCallCore } from "./group-call-core";

import { during } from "@/calls/engine/engine-core";
import { createPauses } from "@/calls/engine/pauses";

const FIRST_MS = 3000;
const LONGEST_MS = 15_000;

/**
 * Asks the server now and then while the member can't hear somebody: the event stream may have broken unnoticed, and
 * with it the news that they have left, or come back with a new connection.
 */
export function askWhileSilent(core: GroupCallCore, ask: () => void): void {
  during(
    core,
    () => {
      const states = Object.entries(core.view.get().state.peerStates);
      return states.filter(([, state]) => state !== "connected").join() || null;
    },
    () => {
      // Mostly they have left, and the news of it is late.
      if (Object.values(core.view.get().state.peerStates).includes("reconnecting")) ask();
      const pauses = createPauses();
      const goOn = async () => {
        for (let ms = FIRST_MS; ; ms = Math.min(2 * ms, LONGEST_MS)) {
          await pauses.wait(ms);
          if (pauses.ended) return;
          ask();
        }
      };
      void goOn();
      return pauses.end;
    },
  );
}
