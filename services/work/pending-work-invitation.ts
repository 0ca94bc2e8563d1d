import { tripMemory } from "@/platform/trip-memory";

const KEY = "tk.pendingWorkInvitation";

/** Keeps the invitation of somebody who must sign in first, or answer the questionnaire. */
export const pendingWorkInvitation = {
  remember: (token: string): void => tripMemory.set(KEY, token),
  take(): string | null {
    const token = tripMemory.get(KEY);
    tripMemory.set(KEY, null);
    return token;
  },
};
