/*
 * Shows one candidate as a card that can be dragged, with photos, stamps, a summary and, when
 * opened, a sheet of details. `useCardMotion` turns the drag or a command into shared values and
 * styles, which move the card, the preview beneath it and the stamps. Whether the sheet is open
 * belongs to the owner, while the photo index and the touch state live here and go with the card.
 */
import { router } from "expo-router";
import { useRef, useState } from "react";
import { StyleSheet } from "react-native";
import { GestureDetector } from "react-native-gesture-handler";
import Animated from "react-native-reanimated";

import type { RecommendationItem } from "../../records";
import { PhotoCarousel } from "../../ui/photo-carousel";
import { PhotoShade } from "../../ui/photo-shade";
import type { SwipeCommand, SwipeDirection } from "../deck-state";
import { CardInfo } from "./card-info";
import { CardSheet } from "./card-sheet";
import { CardStamps } from "./card-stamps";
import { StackPreview } from "./stack-preview";
import { useCardMotion } from "./use-card-motion";

import { movingView } from "@/platform/moving-view";
import { dark, darkTheme } from "@/shell/ui/theme";
import { ThemeContext } from "@/shell/ui/use-theme";

type Props = {
  item: RecommendationItem;
  /** The stage that the card fills, and flies out of. */
  width: number;
  height: number;
  reduceMotion: boolean;
  /** Whether the details are open; the deck decides. */
  expanded: boolean;
  onExpandedChange: (expanded: boolean) => void;
  /** Sends the card off without a finger. */
  command: SwipeCommand | null;
  /** Once, when the card has left. */
  onSwiped: (direction: SwipeDirection) => void;
  onTouchingChange: (touching: boolean) => void;
  onTapPhoto: () => void;
};

/** The current candidate of the deck. Key it by the member: each card starts from rest. */
export function SwipeCard(props: Props) {
  const { item, expanded, onExpandedChange, onTouchingChange, onTapPhoto } = props;
  const { user } = item;
  // Shared by the carousel and the sheet, so both stand at the same photo and a change in one
  // shows in the other.
  const [photoIndex, setPhotoIndex] = useState(0);
  // Pauses the carousel while a finger is on the card, as open details do.
  const [touched, setTouched] = useState(false);
  /** A browser takes the end of a drag for a press of the button on which it began. */
  const dragged = useRef(false);
  // The spread must come first: the entries after it replace the caller's `onTouchingChange` and
  // add what the props lack. Open details switch dragging off.
  const motion = useCardMotion({
    ...props,
    userId: user.id,
    draggable: !expanded,
    onDragStart: () => {
      dragged.current = true;
    },
    // Notes the touch here, then passes it on. The drag mark is cleared in a timeout of 0 and not
    // at once, so a press that the browser sends right after the release still finds it set and is
    // ignored. The next real press finds it cleared.
    onTouchingChange: (touching) => {
      setTouched(touching);
      onTouchingChange(touching);
      if (!touching) setTimeout(() => (dragged.current = false), 0);
    },
  });
  // Serves both the summary and the sheet, so neither opens the profile at the end of a drag.
  const openProfile = () => {
    if (!dragged.current) router.navigate({ pathname: "/union/users/[id]", params: { id: user.id } });
  };
  const expand = () => {
    if (!dragged.current) onExpandedChange(true);
  };
  return (
    <ThemeContext value={darkTheme}>
      <Animated.View style={[styles.preview, motion.previewStyle]}>
        <StackPreview item={item} />
      </Animated.View>
      <GestureDetector gesture={motion.drag}>
        <Animated.View {...movingView} style={[styles.card, movingView.style, motion.cardStyle]}>
          <PhotoCarousel
            photos={user.photos}
            avatarUrl={user.avatarUrl}
            name={user.name}
            index={photoIndex}
            onIndexChange={setPhotoIndex}
            paused={touched || expanded}
            onTapPhoto={onTapPhoto}
          />
          <CardStamps tx={motion.tx} ty={motion.ty} />
          <PhotoShade />
          <CardInfo item={item} expanded={expanded} onExpand={expand} onOpenProfile={openProfile} />
          {expanded ? (
            <CardSheet
              item={item}
              photoIndex={photoIndex}
              onPhotoIndexChange={setPhotoIndex}
              onCollapse={() => onExpandedChange(false)}
              onOpenProfile={openProfile}
            />
          ) : null}
        </Animated.View>
      </GestureDetector>
    </ThemeContext>
  );
}

/**
 * The preview fills the same area as the card and is drawn before it, so it stays underneath.
 */
const styles = StyleSheet.create({
  preview: { ...StyleSheet.absoluteFill, pointerEvents: "none" },
  card: {
    ...StyleSheet.absoluteFill,
    borderWidth: 1,
    borderRadius: 24,
    borderColor: dark.glassBorder,
    backgroundColor: dark.bg2,
    overflow: "hidden",
  },
});
