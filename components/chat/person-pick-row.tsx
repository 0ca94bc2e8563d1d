import { ActivityIndicator, Pressable, StyleSheet, Text, View } from "react-native";

import type { ChatPerson } from "@/chat/records";
import { ChatAvatar } from "@/shell/ui/chat-avatar";
import { fonts, hitTarget, pressedStyle, radius, ripple } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

type Props = {
  person: ChatPerson;
  selected: boolean;
  onToggle: (id: string) => void;
  /** What the press asked for runs. */
  busy?: boolean;
  disabled?: boolean;
};

export function PersonPickRow({ person, selected, onToggle, busy = false, disabled = false }: Props) {
  const { colors } = useTheme();
  const blocked = busy || disabled;
  return (
    <Pressable
      role="checkbox"
      aria-label={person.name}
      aria-checked={selected}
      aria-busy={busy}
      disabled={blocked}
      onPress={() => onToggle(person.id)}
      android_ripple={ripple(colors.glassBorder)}
      style={({ pressed }) => [styles.row, disabled ? styles.disabled : pressedStyle(pressed)]}
    >
      <ChatAvatar id={person.id} name={person.name} uri={person.avatarUrl} size={40} />
      <Text numberOfLines={1} style={[styles.name, { color: colors.text0 }]}>
        {person.name}
      </Text>
      {busy ? (
        <ActivityIndicator color={colors.text1} />
      ) : (
        <View
          aria-hidden
          style={[
            styles.box,
            selected
              ? { borderColor: colors.magenta, backgroundColor: colors.magenta }
              : { borderColor: colors.text2 },
          ]}
        >
          {selected ? (
            <Text allowFontScaling={false} style={[styles.mark, { color: colors.onAccent }]}>
              ✓
            </Text>
          ) : null}
        </View>
      )}
    </Pressable>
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
  box: {
    width: 24,
    height: 24,
    alignItems: "center",
    justifyContent: "center",
    borderWidth: 2,
    borderRadius: 7,
  },
  mark: { fontFamily: fonts.bodyBold, fontSize: 14, lineHeight: 18 },
});
