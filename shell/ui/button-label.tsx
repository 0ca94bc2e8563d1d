import { ActivityIndicator, StyleSheet, Text, View } from "react-native";

import { fonts } from "./theme";

type Props = { label: string; busy: boolean; color: string; size?: number };

/** A button's words, or a spinner in their place. The words keep their room, so the button keeps its size. */
export function ButtonLabel({ label, busy, color, size = 14 }: Props) {
  return (
    <View style={styles.frame}>
      <Text
        aria-hidden={busy}
        style={[styles.label, { color, fontSize: size, lineHeight: size + 6 }, busy && styles.covered]}
      >
        {label}
      </Text>
      {busy ? (
        <View style={styles.spinner}>
          <ActivityIndicator color={color} />
        </View>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { flexShrink: 1, alignItems: "center", justifyContent: "center" },
  label: { fontFamily: fonts.bodySemiBold, textAlign: "center" },
  covered: { opacity: 0 },
  spinner: { position: "absolute", inset: 0, alignItems: "center", justifyContent: "center" },
});
