import { settleWithin } from "@/shell/settle-within";

/** Longer than a request can go without an answer. Should one hang all the same, the others go on. */
const TURN_LIMIT_MS = 45_000;

/** When each line is free again. They outlive the rooms: a member may leave one and come back in between. */
const lines = new Map<string, Promise<unknown>>();

/** One after the other: the server keeps the order in which messages reach it, for everyone and for good. */
export function sendInTurn<T>(line: string, send: () => Promise<T>): Promise<T> {
  const free = lines.get(line);
  const sent = free ? free.then(send) : send();
  const over = Promise.resolve(free).then(() => settleWithin(sent, TURN_LIMIT_MS));
  lines.set(line, over);
  void over.then(() => {
    if (lines.get(line) === over) lines.delete(line);
  });
  return sent;
}
