/** Runs the task while no other window of the browser runs one of that name. A phone has a single one. */
export function oneWindowAtATime<T>(_name: string, task: () => Promise<T>): Promise<T> {
  return task();
}

/** Tells when another window of the browser has deleted what is stored under the key. */
export function onDeletedElsewhere(_key: string, _listener: () => void): () => void {
  return () => undefined;
}
