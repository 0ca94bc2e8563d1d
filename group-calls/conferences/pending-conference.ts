import { parseConferenceToken } from "./conference-token";

import { tripMemory, type TripMemory } from "@/platform/trip-memory";

const KEY = "tk.pendingConference";

/** Keeps the invitation that a guest has accepted while they sign in. */
export function createPendingConference(memory: TripMemory) {
  const peek = () => memory.get(KEY);
  return {
    /** Anything that names no conference leaves an earlier one in place. */
    remember(input: unknown): void {
      const token = parseConferenceToken(input);
      if (token !== null) memory.set(KEY, token);
    },
    take(): string | null {
      const token = peek();
      memory.set(KEY, null);
      return token;
    },
    peek,
  };
}

export const pendingConference = createPendingConference(tripMemory);
