/*
 * Draws one person as a row that acts as a checkbox, the whole of it pressable. The selection
 * lives with the parent, so the mark changes only once selected comes back changed.
 */
import { ActivityIndicator, StyleSheet, Text } from "react-native";

import type { ChatPerson } from "../../records";

import { ChatAvatar } from "@/shell/ui/chat-avatar";
import { CheckMark } from "@/shell/ui/check-mark";
import { fonts, hitTarget, radius } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";
import { useNameLines } from "@/shell/ui/use-name-lines";
import { useTheme } from "@/shell/ui/use-theme";

type Props = {
  person: ChatPerson;
  selected: boolean;
  /**
   * Gets the id alone; the parent works out from its own state whether the press adds or removes
   * the person.
   */
  onToggle: (id: string) => void;
  /** What the press asked for runs. */
  busy?: boolean;
  disabled?: boolean;
};

export function PersonPickRow({ person, selected, onToggle, busy = false, disabled = false }: Props) {
  const { colors } = useTheme();
  const nameLines = useNameLines();
  // Both states stop presses but look different: busy swaps the check mark for a spinner, while
  // disabled alone dims the row to 0.6 and keeps the mark.
  const blocked = busy || disabled;
  return (
    <Touchable
      role="checkbox"
      aria-label={person.name}
      aria-checked={selected}
      aria-busy={busy}
      disabled={blocked}
      onPress={() => onToggle(person.id)}
      style={[styles.row, disabled && styles.disabled]}
    >
      <ChatAvatar id={person.id} name={person.name} uri={person.avatarUrl} size={40} />
      <Text numberOfLines={nameLines} style={[styles.name, { color: colors.text0 }]}>
        {person.name}
      </Text>
      {busy ? (
        <ActivityIndicator color={colors.text1} />
      ) : (
        <CheckMark checked={selected} outline={colors.text2} />
      )}
    </Touchable>
  );
}

const styles = StyleSheet.create({
  row: {
    minHeight: hitTarget + 12,
    flexDirection: "row",
    alignItems: "center",
    gap: 12,
    borderRadius: radius.sm,
    overflow: "hidden",
  },
  disabled: { opacity: 0.6 },
  name: { flex: 1, textAlign: "left", fontFamily: fonts.bodySemiBold, fontSize: 15, lineHeight: 21 },
});
