import { useEffect, useEffectEvent, useState } from "react";
import { type AccessibilityActionEvent, StyleSheet, View } from "react-native";
import { Gesture, GestureDetector } from "react-native-gesture-handler";

import {
  AUTOPLAY_IDLE_MS,
  AUTOPLAY_STEP_MS,
  nextPhotoIndex,
  previousPhotoIndex,
  shouldAutoplay,
  shownPhotoIndex,
  tappedPhotoIndex,
} from "../photo-paging";
import type { UnionPhoto as Photo } from "../records";
import { UnionPhoto } from "./photo-view";

import { useReducedMotion } from "@/platform/motion";
import { usePressCheck } from "@/shell/ui/press-area";
import { dark } from "@/shell/ui/theme";

type Props = {
  photos: readonly Photo[];
  /** Stands in when there are no photos. */
  avatarUrl: string | null | undefined;
  name: string;
  index: number;
  onIndexChange: (index: number) => void;
  /** Keeps the photos from turning by themselves. */
  paused?: boolean;
  onTapPhoto?: () => void;
};

/** A finger that moves further than this is on its way somewhere. */
const TAP_SLACK = 12;
const TURNS = [
  { name: "increment", label: "Следующее фото" },
  { name: "decrement", label: "Предыдущее фото" },
];

/** The photos of a candidate, one at a time, filling whatever holds them. */
export function PhotoCarousel(props: Props) {
  const { photos, avatarUrl, name } = props;
  if (photos.length === 0) {
    return (
      <View style={styles.layer}>
        <UnionPhoto uri={avatarUrl} name={name} initialSize={96} />
      </View>
    );
  }
  return <Photos {...props} />;
}

function Photos({ photos, name, index, onIndexChange, paused, onTapPhoto }: Props) {
  const [width, setWidth] = useState(0);
  const total = photos.length;
  const shown = shownPhotoIndex(index, total);
  const turnByHand = useTurning({ shown, total, paused, onIndexChange });
  const counts = usePressCheck();

  const tap = Gesture.Tap()
    .runOnJS(true)
    .maxDuration(60_000)
    .maxDeltaX(TAP_SLACK)
    .maxDeltaY(TAP_SLACK)
    .onEnd(({ x, absoluteX: pageX, absoluteY: pageY }, isWhole) => {
      if (!isWhole || !counts("photo", { pageX, pageY })) return;
      onTapPhoto?.();
      if (width > 0) turnByHand(tappedPhotoIndex({ currentIndex: shown, total, tapX: x, width }));
    });
  const turn = ({ nativeEvent: { actionName } }: AccessibilityActionEvent) =>
    turnByHand((actionName === "increment" ? nextPhotoIndex : previousPhotoIndex)(shown, total));

  // The neighbours are there already when the member turns to them.
  const near = new Set([previousPhotoIndex(shown, total), shown, nextPhotoIndex(shown, total)]);
  return (
    <View onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)} style={StyleSheet.absoluteFill}>
      {photos.map((photo, at) =>
        near.has(at) ? (
          <View key={photo.id} aria-hidden style={[styles.layer, at !== shown && styles.hidden]}>
            <UnionPhoto uri={photo.url} name={name} />
          </View>
        ) : null,
      )}
      <GestureDetector gesture={tap} touchAction="pan-y">
        <View
          accessible
          role="slider"
          aria-label={`${name}, фото ${shown + 1} из ${total}`}
          {...(total > 1 && {
            accessibilityHint: "Смахните вверх или вниз, чтобы листать фото",
            accessibilityActions: TURNS,
            onAccessibilityAction: turn,
          })}
          style={StyleSheet.absoluteFill}
        />
      </GestureDetector>
      {total > 1 ? (
        <View aria-hidden style={styles.segments}>
          {photos.map(({ id }, at) => (
            <View key={id} style={[styles.segment, at !== shown && styles.faded]} />
          ))}
        </View>
      ) : null}
    </View>
  );
}

type Turning = {
  shown: number;
  total: number;
  paused?: boolean;
  onIndexChange: (index: number) => void;
};

/** Turns the photos by themselves, and tells how to turn them by hand. */
function useTurning({ shown, total, paused, onIndexChange }: Turning): (index: number) => void {
  /** Since the last turn by hand. */
  const [ownTurns, setOwnTurns] = useState(0);
  const plays = shouldAutoplay(total, useReducedMotion(), paused);
  const turnByItself = useEffectEvent(() => {
    setOwnTurns(ownTurns + 1);
    onIndexChange(nextPhotoIndex(shown, total));
  });
  useEffect(() => {
    if (!plays) return;
    const timer = setTimeout(turnByItself, ownTurns === 0 ? AUTOPLAY_IDLE_MS : AUTOPLAY_STEP_MS);
    return () => clearTimeout(timer);
  }, [plays, ownTurns, shown, total]);
  return (index) => {
    if (total < 2) return;
    setOwnTurns(0);
    onIndexChange(index);
  };
}

const styles = StyleSheet.create({
  // A browser would take a picture under the mouse for something to drag elsewhere.
  layer: { ...StyleSheet.absoluteFill, pointerEvents: "none" },
  hidden: { opacity: 0 },
  segments: {
    position: "absolute",
    top: 10,
    left: 12,
    right: 12,
    flexDirection: "row",
    gap: 4,
    pointerEvents: "none",
  },
  segment: { flex: 1, height: 3, borderRadius: 2, backgroundColor: dark.text0 },
  faded: { opacity: 0.4 },
});
