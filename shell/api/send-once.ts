import { FormerMemberError } from "./api-client";
import { isNetworkError } from "./error-text";
import { isRefusal } from "./refusal";

import { settleWithin } from "@/shell/settle-within";

/** Members wait for it on top of the answer that didn't come. */
export const LOOK_LIMIT_MS = 8000;

/**
 * An answer that is lost is no failure yet: `look` tells what has come of the request all the same, null for nothing.
 * Fails as the request did.
 */
export async function unlessArrived<Outcome>(
  answer: Promise<Outcome>,
  look: () => Promise<Outcome | null>,
): Promise<Outcome> {
  try {
    return await answer;
  } catch (error) {
    if (isRefusal(error)) throw error;
    const found = await settleWithin(look(), LOOK_LIMIT_MS);
    if (found?.ok && found.value !== null) return found.value;
    throw found?.ok === false && found.error instanceof FormerMemberError ? found.error : error;
  }
}

/** The same for a change without an outcome of its own. */
export async function ensureDone(request: Promise<unknown>, isDone: () => Promise<boolean>): Promise<void> {
  await unlessArrived(
    request.then(() => true),
    async () => (await isDone()) || null,
  );
}

/**
 * The ids of what is there before something like it is sent, to tell the new one by. Null when they can't be learnt: a
 * list in trouble is no reason to keep anything back. Without a connection this fails, and then nothing has been sent.
 */
export async function idsBefore(
  list: () => Promise<readonly { id: string }[]>,
): Promise<ReadonlySet<string> | null> {
  try {
    return new Set((await list()).map(({ id }) => id));
  } catch (error) {
    if (isNetworkError(error) || error instanceof FormerMemberError) throw error;
    return null;
  }
}

type Errand<Order, Outcome> = {
  send: (order: Order) => Promise<Outcome>;
  /** What has come of it; null for nothing. */
  look: (order: Order) => Promise<Outcome | null>;
  /** Whether `order` would do once more what `former` may have done. */
  isSame?: (order: Order, former: Order) => boolean;
};

const isEqual = (one: unknown, other: unknown) => JSON.stringify(one) === JSON.stringify(other);

/**
 * For what must not be made twice. What had no answer is looked for: at once, and before the same goes out again, as
 * it may have arrived late or while there was no connection to look with.
 */
export function createOnceSender<Order, Outcome>({
  send,
  look,
  isSame = isEqual,
}: Errand<Order, Outcome>): (order: Order) => Promise<Outcome> {
  let doubtful: Order | null = null;

  return async (order) => {
    const former = doubtful !== null && isSame(order, doubtful) ? doubtful : null;
    const arrived = former === null ? null : await look(former);
    doubtful = null;
    if (arrived !== null) return arrived;
    const first = former ?? order;
    return unlessArrived(send(order), () => look(first)).catch((error: unknown) => {
      if (!isRefusal(error)) doubtful = first;
      throw error;
    });
  };
}
