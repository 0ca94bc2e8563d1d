import { useEffect, useState } from "react";
import { StyleSheet, View } from "react-native";

import { DOUBLE_PRESS_MS } from "@/shell/double-press";

/**
 * For what comes and goes under the finger, as a call does: a press may still be meant for what lay there before, and
 * the second half of a double one always is. So for a moment after each change no press gets through.
 */
export function PressGuard({ onTop }: { onTop: string | false }) {
  const [settled, setSettled] = useState(onTop);
  useEffect(() => {
    const timer = setTimeout(() => setSettled(onTop), DOUBLE_PRESS_MS);
    return () => clearTimeout(timer);
  }, [onTop]);
  return settled === onTop ? null : <View aria-hidden style={styles.guard} />;
}

const styles = StyleSheet.create({
  guard: { ...StyleSheet.absoluteFill, zIndex: 1000, elevation: 32 },
});
