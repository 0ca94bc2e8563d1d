import { addListener } from "@/shell/listeners";

type Listener = (userId: string) => void;

const listeners = new Set<Listener>();
let removals = 0;

/** For whoever was blocked, archived or answered outside the deck, once the portal has saved it: the feed lets go of them. */
export function announceRemoved(userId: string): void {
  removals += 1;
  for (const listener of [...listeners]) listener(userId);
}

/** Only what is loaded loses them: who is let back in comes with the next answer. */
export function onCandidateRemoved(listener: Listener): () => void {
  return addListener(listeners, listener);
}

/** How many there have been: by so many the portal's list of candidates got shorter. */
export function removalsSoFar(): number {
  return removals;
}

/** An answer that was asked for before they were removed still names them. */
export async function withoutRemovedMeanwhile<Answer extends { items: { user: { id: string } }[] }>(
  load: Promise<Answer>,
): Promise<Answer> {
  const removed = new Set<string>();
  const stop = onCandidateRemoved((userId) => removed.add(userId));
  try {
    const answer = await load;
    return { ...answer, items: answer.items.filter(({ user }) => !removed.has(user.id)) };
  } finally {
    stop();
  }
}

const blockListeners = new Set<Listener>();

/** Blocked members leave the lists of requests as well, whether those can be loaded anew or not. */
export function announceBlocked(userId: string): void {
  announceRemoved(userId);
  for (const listener of [...blockListeners]) listener(userId);
}

export function onMemberBlocked(listener: Listener): () => void {
  return addListener(blockListeners, listener);
}
