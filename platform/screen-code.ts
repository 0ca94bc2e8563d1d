/** The phone has the code of every screen. */
export function loadScreensAhead(): void {}
