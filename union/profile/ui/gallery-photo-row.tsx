/*
 * Draws one photo with its place, its visibility and the buttons that change them. The row holds
 * no state: it compares the shared `work` with its own photo id to decide what to show, and hands
 * each press to `gallery`. Hiding and moving start at once, while deletion only asks, and the
 * confirming dialog belongs to the parent.
 */
import { StyleSheet, Text, useWindowDimensions, View } from "react-native";

import type { GalleryPhoto } from "../../records";
import { UnionPhoto } from "../../ui/photo-view";
import type { Gallery, GalleryWork } from "../gallery";

import { Button } from "@/shell/ui/button";
import { InlineError } from "@/shell/ui/inline-error";
import { dark, fonts, radius } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

type Props = {
  photo: GalleryPhoto;
  /** Counted from 1. */
  number: number;
  /**
   * Comes from the parent because a row doesn't know how many photos there are; it closes the way
   * to «Позже».
   */
  isLast: boolean;
  gallery: Gallery;
  /**
   * Shared by all rows, so what it says may be about another photo.
   */
  work: GalleryWork;
};

/** One photo of the gallery with all that can be done with it. */
export function GalleryPhotoRow({ photo, number, isLast, gallery, work }: Props) {
  const { colors } = useTheme();
  const { id, url, thumbUrl, isPublic } = photo;
  const { running, failure, leaving } = work;
  // A change to any photo locks the buttons of every row, so a second one can't be started from
  // here while the first runs.
  const busy = running !== null;
  // Only the row whose visibility is changing shows the busy state; the others are merely
  // disabled.
  const isSwitching = running?.kind === "visibility" && running.photoId === id;
  // The thumbnail is preferred and the full picture stands in when there is none. The visibility
  // button sends the opposite of what is shown now, and a move is a step of −1 or 1, closed at the
  // first and last place. A failure is shown under its own photo, but not while `leaving` is set:
  // the parent's dialog shows the message then, and it would appear twice.
  return (
    <View style={styles.frame}>
      <View style={styles.row}>
        <View style={styles.picture}>
          <UnionPhoto uri={thumbUrl ?? url} name="Фото" initialSize={20} />
          {number === 1 && (
            <Text maxFontSizeMultiplier={1.3} style={styles.badge}>
              Обложка
            </Text>
          )}
        </View>
        <View style={styles.side}>
          <Text style={[styles.state, { color: isPublic ? colors.text0 : colors.text1 }]}>
            {isPublic ? "Показывается в Знакомствах" : "Скрыто от Знакомств"}
          </Text>
          <View style={styles.buttons}>
            <SmallButton
              label={isPublic ? "Скрыть" : "Показывать"}
              accessibilityLabel={
                isPublic ? `Скрыть фото ${number} от Знакомств` : `Показывать фото ${number} в Знакомствах`
              }
              busy={isSwitching}
              disabled={busy}
              onPress={() => void gallery.setPublic(photo, !isPublic)}
            />
            <SmallButton
              label="Удалить"
              accessibilityLabel={`Удалить фото ${number}`}
              disabled={busy}
              onPress={() => gallery.askToDelete(photo)}
            />
            <SmallButton
              label="Раньше"
              accessibilityLabel={`Фото ${number}: переставить раньше`}
              disabled={busy || number === 1}
              onPress={() => void gallery.move(photo, -1)}
            />
            <SmallButton
              label="Позже"
              accessibilityLabel={`Фото ${number}: переставить позже`}
              disabled={busy || isLast}
              onPress={() => void gallery.move(photo, 1)}
            />
          </View>
        </View>
      </View>
      {failure?.photoId === id && leaving === null && <InlineError message={failure.message} />}
    </View>
  );
}

/**
 * The visible words are the same in each row, so `accessibilityLabel` adds the photo's number for
 * screen readers.
 */
type SmallButtonProps = {
  label: string;
  accessibilityLabel: string;
  disabled: boolean;
  busy?: boolean;
  onPress: () => void;
};

/** What the longest of the words takes. */
const BUTTON_WIDTH = 88;

/** Two stand side by side, unless large type or a narrow phone leave too little room for their words. */
function SmallButton({ accessibilityLabel, ...rest }: SmallButtonProps) {
  // The width grows with the system's type size: at a scale of 1.5 the basis is 88 × 1.5 = 132, so
  // a pair needs 264 plus the gap of 8. Where that doesn't fit, the buttons wrap and `flexGrow`
  // fills the line.
  const { fontScale } = useWindowDimensions();
  return (
    <Button
      {...rest}
      spokenLabel={accessibilityLabel}
      fontSize={13}
      style={[styles.button, { flexBasis: BUTTON_WIDTH * fontScale }]}
    />
  );
}

/**
 * The badge lies over the picture and takes its colours from the dark palette in either theme.
 * `overflow` clips both to the rounded corners.
 */
const styles = StyleSheet.create({
  frame: { gap: 8 },
  row: { flexDirection: "row", gap: 12 },
  picture: { width: 96, minHeight: 124, borderRadius: radius.sm, overflow: "hidden" },
  badge: {
    position: "absolute",
    left: 0,
    right: 0,
    bottom: 0,
    paddingVertical: 4,
    textAlign: "center",
    color: dark.text0,
    backgroundColor: dark.scrim,
    fontFamily: fonts.bodySemiBold,
    fontSize: 12,
    lineHeight: 16,
  },
  side: { flex: 1, gap: 8 },
  state: { fontFamily: fonts.bodyMedium, fontSize: 13, lineHeight: 18 },
  buttons: { flexDirection: "row", flexWrap: "wrap", gap: 8 },
  button: { flexGrow: 1, paddingHorizontal: 3 },
});
