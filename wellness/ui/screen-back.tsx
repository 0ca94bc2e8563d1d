/*
 * Draws a left-aligned button that goes back by the section's own rule, with a label the caller
 * may replace.
 */
import { StyleSheet } from "react-native";

import { useBackInSection } from "../way-back";

import { Button } from "@/shell/ui/button";

/** Stands at the top of the section's pages. */
export function ScreenBack({ label = "Назад" }: { label?: string }) {
  const goBack = useBackInSection();
  return <Button label={label} onPress={goBack} style={styles.button} />;
}

const styles = StyleSheet.create({ button: { alignSelf: "flex-start", paddingHorizontal: 18 } });
