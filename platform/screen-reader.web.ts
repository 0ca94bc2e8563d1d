/** A browser tells no page of it. */
export function useScreenReader(): boolean {
  return false;
}
