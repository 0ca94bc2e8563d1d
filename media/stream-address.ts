import type { MediaApi, MediaStreamUrl } from "./media-api";
import { isStreamUrlFresh } from "./player-state";

export type StreamAddress = {
  /** Asked for only when the one at hand is another track's or too old. */
  of(trackId: string): Promise<string>;
  isFresh(trackId: string): boolean;
  forget(): void;
};

/** The address of the track last played. Each works for some hours only. */
export function createStreamAddress(streamUrl: MediaApi["streamUrl"], now: () => number): StreamAddress {
  let known: (MediaStreamUrl & { trackId: string; fetchedAtMs: number }) | null = null;
  let lastRequest = 0;
  const isFresh = (trackId: string) =>
    known?.trackId === trackId && isStreamUrlFresh(known.fetchedAtMs, known.expiresInSeconds, now());

  return {
    isFresh,
    async of(trackId) {
      const request = ++lastRequest;
      if (known && isFresh(trackId)) return known.url;
      const fetchedAtMs = now();
      const answer = await streamUrl(trackId);
      if (request === lastRequest) known = { ...answer, trackId, fetchedAtMs };
      return answer.url;
    },
    forget() {
      known = null;
    },
  };
}
