import { useEffect, useEffectEvent, useState } from "react";

import { readHintSeen, rememberHintSeen } from "../deck-preferences";
import type { RecommendationItem } from "../records";

const PHOTO_HINT_MS = 3600;

/** What the deck explains once to a new member: first how to swipe, then how to turn the photos. */
export function useDeckHints(current: RecommendationItem | null, expanded: boolean) {
  const [swipeHint, setSwipeHint] = useState(false);
  const [photoHint, setPhotoHint] = useState(false);

  useEffect(() => {
    let left = false;
    // Both before either is shown, or the second one might flash up ahead of the first.
    void Promise.all([readHintSeen("swipeHint"), readHintSeen("photoHint")]).then(
      ([swipeSeen, photoSeen]) => {
        if (left) return;
        setSwipeHint(!swipeSeen);
        setPhotoHint(!photoSeen);
      },
    );
    return () => {
      left = true;
    };
  }, []);

  const photoHintDue =
    photoHint && !swipeHint && !expanded && current !== null && current.user.photos.length > 1;

  function endSwipeHint(): void {
    setSwipeHint(false);
    void rememberHintSeen("swipeHint");
  }

  function endPhotoHint(): void {
    if (!photoHintDue) return;
    setPhotoHint(false);
    void rememberHintSeen("photoHint");
  }

  const endInTime = useEffectEvent(endPhotoHint);
  useEffect(() => {
    if (!photoHintDue) return;
    const timer = setTimeout(() => endInTime(), PHOTO_HINT_MS);
    return () => clearTimeout(timer);
  }, [photoHintDue]);

  return { swipeHintShown: swipeHint && current !== null, endSwipeHint, photoHintDue, endPhotoHint };
}
