import { useEffect, useState } from "react";
import { StyleSheet, View } from "react-native";

import { touchStop } from "./theme";

import { DOUBLE_PRESS_MS } from "@/shell/double-press";

/**
 * For what comes by itself, as a call does, and for buttons that aren't ours: a press may still be meant for what lay
 * there before. So for a moment after each change no press gets through. A double press on our own needs no guard.
 * `before` is what lay there until the guard came; the same, unless it says otherwise.
 */
export function PressGuard({ onTop, before = onTop }: { onTop: string | false; before?: string | false }) {
  const [settled, setSettled] = useState(before);
  useEffect(() => {
    const timer = setTimeout(() => setSettled(onTop), DOUBLE_PRESS_MS);
    return () => clearTimeout(timer);
  }, [onTop]);
  if (settled === onTop) return null;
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
