/*
 * Puts the whole deck on the screen: cards, bars, hints, breakdown, error line and toast.
 * `useSwipeDeck` holds the deck's state and actions, `useDeckHints` decides which hint is due, and
 * this component hands their values down and their callbacks back. A finished swipe goes from the
 * card to `takeSwipe`, which is given the member's id along with the direction. With no current
 * candidate the end panel takes the place of the card and its buttons.
 */
import { useState } from "react";
import { StyleSheet, Text, View, type LayoutChangeEvent } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { usePreloadedCovers } from "../../cover-photo";
import { useDeckHints } from "../use-deck-hints";
import { useSwipeDeck, type DeckInput } from "../use-swipe-deck";
import { ActionRow } from "./action-row";
import { BoostButton } from "./boost-button";
import { DeckBreakdown } from "./deck-breakdown";
import { DeckEnd } from "./deck-end";
import { DeckSideButtons } from "./deck-side-buttons";
import { DeckToast } from "./deck-toast";
import { DeckTopBar } from "./deck-top-bar";
import { PhotoTapHint } from "./photo-tap-hint";
import { StackPreview } from "./stack-preview";
import { SwipeCard } from "./swipe-card";
import { SwipeHint } from "./swipe-hint";

import { useReducedMotion } from "@/platform/motion";
import { dark, darkTheme, fonts, radius } from "@/shell/ui/theme";
import { unreachable } from "@/shell/ui/unreachable";
import { ThemeContext, useTheme } from "@/shell/ui/use-theme";

/**
 * The whole object goes to `useSwipeDeck`. The loading flags, the load error and `unionApi` are
 * also read from it here, for the end panel and the boost button.
 */
export type SwipeDeckProps = DeckInput & {
  onRetryMore: () => void;
  onExit: () => void;
  onShowEveryone: () => void;
};

/** Candidates one at a time, over the whole screen and dark in either theme. */
export function SwipeDeck(props: SwipeDeckProps) {
  // Added to a margin of 8 above and below: a top inset of 47 gives a padding of 55.
  const insets = useSafeAreaInsets();
  const reduceMotion = useReducedMotion();
  // Read above the dark provider that this component renders, so it is still the app's own theme.
  // The boost button gets it back further down.
  const outerTheme = useTheme();
  // Zero until the first layout. The swipe card is not mounted before the width is known, because
  // its motion works with the size of the stage.
  const [stage, setStage] = useState({ width: 0, height: 0 });
  const deck = useSwipeDeck(props);
  const { current, next, visible, position } = deck.view;
  // The position counts from one, so as an index it already points to the next card: at position 4
  // the slice takes indexes 4 to 6, the fifth to seventh cards. Near the end it is simply shorter.
  usePreloadedCovers(visible.slice(position, position + 3));
  const hints = useDeckHints(current, deck.expanded);
  // Hides the cards and bars from accessibility while something lies over them. The breakdown and
  // the swipe hint are siblings of that layer, not children, and so stay readable themselves.
  const isCovered = deck.breakdownOpen || hints.swipeHintShown;
  const [boostOpen, setBoostOpen] = useState(false);

  // Runs again when the stage changes size, for example on rotation, and the card then gets the
  // new measures.
  function measure({ nativeEvent: { layout } }: LayoutChangeEvent): void {
    setStage({ width: layout.width, height: layout.height });
  }

  // Later siblings are drawn over earlier ones, so the order matters: cards and bars, then
  // breakdown, swipe hint, error line and, on top, the toast. `onSwiped` holds the id of the card
  // it was rendered for, so a swipe is booked to that member.
  return (
    <ThemeContext value={darkTheme}>
      <View style={[styles.screen, { paddingTop: insets.top + 8, paddingBottom: insets.bottom + 8 }]}>
        <View onLayout={measure} style={styles.stage}>
          <View aria-hidden={isCovered} style={[styles.layer, hints.swipeHintShown && unreachable]}>
            {current === null ? (
              <DeckEnd
                awaitsMore={props.hasMore || props.loadingMore}
                moreError={props.moreError}
                onRetryMore={props.onRetryMore}
                newCycle={deck.newCycle}
                onShowEveryone={props.onShowEveryone}
                onExit={props.onExit}
              />
            ) : null}
            {next ? <StackPreview key={`next-${next.user.id}`} item={next} /> : null}
            {current && stage.width > 0 ? (
              <SwipeCard
                key={current.user.id}
                item={current}
                width={stage.width}
                height={stage.height}
                reduceMotion={reduceMotion}
                expanded={deck.expanded}
                onExpandedChange={deck.setExpanded}
                command={deck.command}
                onSwiped={(direction) => deck.takeSwipe(current.user.id, direction)}
                onTouchingChange={() => undefined}
                onTapPhoto={hints.endPhotoHint}
              />
            ) : null}
            {hints.photoHintDue ? <PhotoTapHint /> : null}
            <DeckTopBar view={deck.view} onClose={props.onExit}>
              <ThemeContext value={outerTheme}>
                <BoostButton unionApi={props.unionApi} open={boostOpen} onOpenChange={setBoostOpen} />
              </ThemeContext>
            </DeckTopBar>
            {current && !deck.expanded ? (
              <DeckSideButtons view={deck.view} archive={deck.archive} onBrowse={deck.browse} />
            ) : null}
            {current ? (
              <ActionRow
                onDecide={deck.decide}
                undo={deck.undo}
                compatibility={current.compatibility.total}
                breakdownOpen={deck.breakdownOpen}
                onToggleBreakdown={() => deck.setBreakdownOpen(!deck.breakdownOpen)}
              />
            ) : null}
          </View>
          {current && deck.breakdownOpen ? (
            <DeckBreakdown
              compatibility={current.compatibility}
              onClose={() => deck.setBreakdownOpen(false)}
            />
          ) : null}
          {hints.swipeHintShown ? (
            <SwipeHint reduceMotion={reduceMotion} onDismiss={hints.endSwipeHint} />
          ) : null}
          {deck.error === null ? null : (
            <View style={styles.errorLine}>
              <Text role="alert" accessibilityLiveRegion="polite" style={styles.error}>
                {deck.error}
              </Text>
            </View>
          )}
          <DeckToast
            message={deck.toast?.message ?? null}
            nonce={deck.toast?.nonce ?? 0}
            celebrate={deck.toast?.celebrate ?? false}
            reduceMotion={reduceMotion}
            onDone={deck.endToast}
          />
        </View>
      </View>
    </ThemeContext>
  );
}

/**
 * The error line lets touches through, so a message never blocks the card or the buttons behind
 * it.
 */
const styles = StyleSheet.create({
  screen: { ...StyleSheet.absoluteFill, paddingHorizontal: 8, backgroundColor: dark.bg0, overflow: "hidden" },
  stage: { flex: 1 },
  layer: StyleSheet.absoluteFill,
  errorLine: {
    position: "absolute",
    left: 16,
    right: 16,
    bottom: 92,
    alignItems: "center",
    pointerEvents: "none",
  },
  error: {
    paddingHorizontal: 14,
    paddingVertical: 8,
    borderRadius: radius.sm,
    backgroundColor: dark.bg1,
    color: dark.danger,
    fontFamily: fonts.bodySemiBold,
    fontSize: 14,
    lineHeight: 20,
    textAlign: "center",
    overflow: "hidden",
  },
});
