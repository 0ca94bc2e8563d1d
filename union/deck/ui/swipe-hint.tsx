/*
 * Covers the deck with a short lesson in swiping: an animated hand, a title, a sentence and a
 * button. A press on the button or anywhere else calls the same `onDismiss`, and the owner then
 * removes the panel. Reduced motion leaves the hand still but keeps the words.
 */
import { StyleSheet, Text, View } from "react-native";

import { SwipeGesture } from "./swipe-gesture-picture";

import { Button } from "@/shell/ui/button";
import { CentredText } from "@/shell/ui/centred-text";
import { PressGuard } from "@/shell/ui/press-guard";
import { dark, fonts } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";

type Props = { reduceMotion: boolean; onDismiss: () => void };

const ACCENT = { text: dark.onAccent, border: dark.magenta, fill: dark.magenta };

/** Tells once how the deck is used. A press anywhere closes it. */
export function SwipeHint({ reduceMotion, onDismiss }: Props) {
  // The full-size touch area comes first and so lies under the rest. The words take no touches,
  // which lets a press on them fall through to it, while the button above gets its own. Its label
  // carries the whole lesson, so the words are hidden from screen readers and not read twice.
  return (
    <View style={styles.panel}>
      <Touchable
        aria-label="Как листать анкеты. Влево — пропустить, вправо — познакомиться, вверх — суперлайк. Нажмите, чтобы закрыть"
        onPress={onDismiss}
        rippleColor={dark.glassBorder}
        style={StyleSheet.absoluteFill}
      />
      <View aria-hidden style={styles.words}>
        <SwipeGesture animate={!reduceMotion} />
        <Text style={styles.title}>Листайте анкеты пальцем</Text>
        <CentredText style={styles.text}>
          Влево — пропустить, вправо — познакомиться, вверх — суперлайк. То же самое делают кнопки внизу.
        </CentredText>
      </View>
      <Button label="Понятно" palette={ACCENT} onPress={onDismiss} style={styles.button} />
      {/* It comes by itself, and once only: a press on the loading feed would close it unread. */}
      <PressGuard onTop="hint" before={false} />
    </View>
  );
}

/**
 * The alpha is added as two hex digits, F5 being 245 of 255, so `dark.bg0` has to be a six-digit
 * hex colour.
 */
const styles = StyleSheet.create({
  panel: {
    ...StyleSheet.absoluteFill,
    alignItems: "center",
    justifyContent: "center",
    gap: 12,
    padding: 24,
    borderRadius: 24,
    // At 96 %.
    backgroundColor: `${dark.bg0}F5`,
    overflow: "hidden",
  },
  words: { alignItems: "center", gap: 12, pointerEvents: "none" },
  title: {
    marginTop: 12,
    fontFamily: fonts.displayBold,
    fontSize: 20,
    lineHeight: 28,
    textAlign: "center",
    color: dark.text0,
  },
  text: { maxWidth: 320, fontFamily: fonts.body, fontSize: 15, lineHeight: 22, color: dark.text1 },
  button: { minWidth: 180, marginTop: 8 },
});
