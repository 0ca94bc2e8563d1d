/** Browsers give no locks to a page that came without encryption. */
export async function oneWindowAtATime<T>(name: string, task: () => Promise<T>): Promise<T> {
  const locks: LockManager | undefined = navigator.locks;
  return locks ? locks.request(name, task) : task();
}

/** Once another window stores something there anew, this one starts afresh with it. */
export function onDeletedElsewhere(key: string, listener: () => void): () => void {
  const follow = (change: StorageEvent) => {
    if (change.key !== key) return;
    if (change.newValue === null) listener();
    else if (change.oldValue === null) window.location.reload();
  };
  window.addEventListener("storage", follow);
  return () => window.removeEventListener("storage", follow);
}
