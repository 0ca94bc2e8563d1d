import { Image } from "expo-image";

/** Fetches pictures that will soon be shown. One that doesn't come is fetched again when it is. */
export function preloadImages(uris: string[]): void {
  Image.prefetch(uris, "memory-disk").catch(() => undefined);
}

/** Takes from the phone what was kept of all pictures that were ever shown. */
export async function forgetImages(): Promise<void> {
  await Image.clearDiskCache();
}
