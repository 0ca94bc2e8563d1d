/** A browser goes back through its history, which the app's screens follow by themselves. */
export function onBackPress(_listener: () => boolean): () => void {
  return () => undefined;
}
