import { StyleSheet, View } from "react-native";

import { touchStop } from "./theme";

import { useSettled } from "@/shell/use-settled";

/**
 * For what comes and goes under the finger, as a call does: a press may still be meant for what lay there before, and
 * the second half of a double one always is. So for a moment after each change no press gets through.
 */
export function PressGuard({ onTop }: { onTop: string | false }) {
  if (useSettled(onTop) === onTop) return null;
  return (
    <View aria-hidden style={styles.guard}>
      {/* On the guard itself a fill would cast a shadow. */}
      <View style={styles.stop} />
    </View>
  );
}

const styles = StyleSheet.create({
  guard: { ...StyleSheet.absoluteFill, zIndex: 1000, elevation: 32 },
  stop: { flex: 1, backgroundColor: touchStop },
});
