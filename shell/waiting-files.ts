const holders = new Set<() => readonly string[]>();

/** For files that wait for their owner to sign in again. `list` gives the addresses that they have by then. */
export function keepWaitingFiles(list: () => readonly string[]): void {
  holders.add(list);
}

export function waitingFiles(): string[] {
  return [...holders].flatMap((list) => list());
}
