function longestSide(size: string): number | null {
  const [, width, height] = /^([0-9]+)\s*[xX×]\s*([0-9]+)$/.exec(size.trim()) ?? [];
  return width && height ? Math.max(Number(width), Number(height)) : null;
}

/** The smallest of the camera's sizes that is large enough, else its largest; null where none can be read. */
export function pickPictureSize(sizes: readonly string[], target: number): string | null {
  const known = sizes.flatMap((size) => {
    const longest = longestSide(size);
    return longest === null ? [] : [{ size, longest }];
  });
  const largeEnough = known.filter(({ longest }) => longest >= target);
  const [first, ...others] = largeEnough.length > 0 ? largeEnough : known;
  if (!first) return null;
  const sign = largeEnough.length > 0 ? 1 : -1;
  return others.reduce((best, one) => (sign * (one.longest - best.longest) < 0 ? one : best), first).size;
}
