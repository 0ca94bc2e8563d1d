import { StyleSheet, Text, View } from "react-native";

import { ChatAvatar } from "@/shell/ui/chat-avatar";
import { fonts } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";
import { useNameLines } from "@/shell/ui/use-name-lines";
import { useTheme } from "@/shell/ui/use-theme";
import { VERIFICATION_BADGE_LABELS, VerifiedDot } from "@/shell/ui/verification-badges";

type Props = {
  id: string;
  name: string;
  photo?: string | null;
  avatarSize: number;
  verified?: boolean;
  /** What stands below the name. */
  lines?: readonly string[];
  /** For a person who can be looked at: where the line leads, and what a screen reader says of it. */
  link?: { label: string; open: () => void };
};

/** A person in a list of matchmaking. */
export function PersonLine({ id, name, photo, avatarSize, verified = false, lines = [], link }: Props) {
  const { colors } = useTheme();
  const nameLines = useNameLines();
  const content = (
    <>
      <ChatAvatar id={id} name={name} uri={photo} size={avatarSize} />
      <View style={styles.texts}>
        <View style={styles.title}>
          <Text numberOfLines={nameLines} style={[styles.name, { color: colors.text0 }]}>
            {name}
          </Text>
          {verified ? <VerifiedDot label={VERIFICATION_BADGE_LABELS.devotee} decorative /> : null}
        </View>
        {lines.map((line) => (
          <Text key={line} numberOfLines={nameLines} style={[styles.line, { color: colors.text1 }]}>
            {line}
          </Text>
        ))}
      </View>
    </>
  );
  if (!link) return <View style={styles.person}>{content}</View>;
  return (
    <Touchable role="link" aria-label={link.label} onPress={link.open} style={styles.person}>
      {content}
    </Touchable>
  );
}

const styles = StyleSheet.create({
  person: { flexGrow: 1, flexShrink: 1, flexDirection: "row", alignItems: "center", gap: 12 },
  texts: { flex: 1, gap: 2 },
  title: { flexDirection: "row", alignItems: "center", gap: 6 },
  name: { flexShrink: 1, fontFamily: fonts.bodyBold, fontSize: 15, lineHeight: 21 },
  line: { fontFamily: fonts.body, fontSize: 13, lineHeight: 18 },
});
