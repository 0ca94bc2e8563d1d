/*
 * A borderless button with a cross, which has no visible text and so takes its spoken label from
 * the caller.
 */
import { StyleSheet } from "react-native";

import { ChatIcon } from "./chat-icon";

import { hitTarget } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";
import { useTheme } from "@/shell/ui/use-theme";

type Props = { label: string; onPress: () => void };

/** The cross that takes away what it stands beside. */
export function CloseButton({ label, onPress }: Props) {
  const { colors } = useTheme();
  return (
    <Touchable aria-label={label} onPress={onPress} borderless style={styles.button}>
      <ChatIcon name="close" color={colors.text1} />
    </Touchable>
  );
}

/**
 * The touch area is set by hitTarget and not by the icon, so a smaller cross would be no harder to
 * hit.
 */
const styles = StyleSheet.create({
  button: { width: hitTarget, height: hitTarget, alignItems: "center", justifyContent: "center" },
});
