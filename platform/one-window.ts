/** Runs the task while no other window of the browser runs one of that name. A phone has a single one. */
export function oneWindowAtATime<T>(_name: string, task: () => Promise<T>): Promise<T> {
  return task();
}
