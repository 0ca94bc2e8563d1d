/** A browser forgets a picture that nobody holds: shown then, it would come a moment after its place. */
const held: HTMLImageElement[] = [];

export function preloadImages(uris: string[]): void {
  const images = uris.map((uri) => {
    const image = new Image();
    image.src = uri;
    return image;
  });
  held.splice(0, held.length, ...images);
}

export async function forgetImages(): Promise<void> {
  held.length = 0;
}
