/** Nothing starts a closed web page. */
export function registerBackgroundTask(_name: string, _task: (payload: unknown) => Promise<void>): void {}
