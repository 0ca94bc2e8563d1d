import { Image } from "expo-image";

/** Fetches pictures that will soon be shown. One that doesn't come is fetched again when it is. */
export function preloadImages(uris: string[]): void {
  Image.prefetch(uris, "memory-disk").catch(() => undefined);
}
