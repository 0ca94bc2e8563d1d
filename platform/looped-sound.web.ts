import { Asset } from "expo-asset";

import type { SoundAsset } from "./looped-sound";

export function playLoopedSound(asset: SoundAsset, volume: number): () => void {
  const audio = new Audio(Asset.fromModule(asset).uri);
  audio.loop = true;
  audio.volume = volume;
  // A page that nobody has touched yet stays silent.
  audio.play().catch(() => undefined);
  return () => {
    audio.pause();
    audio.removeAttribute("src");
    audio.load();
  };
}
