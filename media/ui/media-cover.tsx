/*
 * Draws a square of the given size with the cover inside, or a note glyph when there is no address
 * or loading it has failed. A load error is kept in state and turns the next render to the note.
 */
import { useState } from "react";
import { StyleSheet, View } from "react-native";

import { NoteGlyph } from "./media-glyphs";

import { CachedImage } from "@/platform/image";
import { radius } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

/** The cover of a piece or a book; a note stands in for one that is missing or can't be had. */
export function MediaCover({ uri, size }: { uri: string | null; size: number }) {
  const { colors } = useTheme();
  // Holds the address that failed rather than a flag: another uri differs from it and is tried at
  // once, with no reset needed.
  const [failed, setFailed] = useState<string | null>(null);
  return (
    <View aria-hidden style={[styles.square, { width: size, height: size, backgroundColor: colors.bg2 }]}>
      {uri && uri !== failed ? (
        <CachedImage
          uri={uri}
          contentFit="cover"
          transition={120}
          onError={() => setFailed(uri)}
          style={styles.picture}
        />
      ) : (
        <NoteGlyph color={colors.text1} size={Math.round(size * 0.42)} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  square: { alignItems: "center", justifyContent: "center", borderRadius: radius.sm, overflow: "hidden" },
  picture: { width: "100%", height: "100%" },
});
