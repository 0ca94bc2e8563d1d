import { createAudioPlayer } from "expo-audio";

/** A sound file of the app, as `require` names it. */
export type SoundAsset = number;

/** Plays a sound over and over until the result is called. Fails when the phone can't play it. */
export function playLoopedSound(asset: SoundAsset, volume: number): () => void {
  const player = createAudioPlayer(asset, { updateInterval: 1000 });
  player.loop = true;
  player.volume = volume;
  player.play();
  return () => {
    player.pause();
    player.remove();
    player.release();
  };
}
