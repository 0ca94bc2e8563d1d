import type { TrackSender, Transceiver } from "./webrtc-types";

/** What the phone's library and the browsers have in common. */
type Source<Sender> = {
  readonly mid: string | null;
  /** Browsers tell it by the direction. */
  readonly stopped?: boolean;
  direction: string;
  readonly currentDirection: string | null;
  readonly sender: Sender;
  readonly receiver: { readonly track: { readonly kind: string } | null };
};

export function transceiver<Sender>(
  source: Source<Sender>,
  trackSender: (sender: Sender) => TrackSender,
): Transceiver {
  return {
    kind: source.receiver.track?.kind ?? "",
    get mid() {
      return source.mid;
    },
    get stopped() {
      return source.stopped ?? source.direction === "stopped";
    },
    get direction() {
      return source.direction;
    },
    get currentDirection() {
      return source.currentDirection;
    },
    sender: trackSender(source.sender),
    setDirection(direction) {
      source.direction = direction;
    },
  };
}
