/** Browsers give no locks to a page that came without encryption. */
export async function oneWindowAtATime<T>(name: string, task: () => Promise<T>): Promise<T> {
  const locks: LockManager | undefined = navigator.locks;
  return locks ? locks.request(name, task) : task();
}
