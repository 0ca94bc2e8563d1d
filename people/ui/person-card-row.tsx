/*
 * Draws one person as a pressable row: picture, name with small badges, and up to two lines of
 * detail that are left out when empty. For a screen reader the row is one control, so its label
 * joins the name, both lines and the verification, while the badges are hidden from accessibility.
 * A press gives the parent only the user id, and the parent decides what follows.
 */
import { StyleSheet, Text, View } from "react-native";

import type { PersonCard } from "../people-api";
import { personLine, personPlace } from "../person-card";

import { ChatAvatar } from "@/shell/ui/chat-avatar";
import { fonts } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";
import { useNameLines } from "@/shell/ui/use-name-lines";
import { useTheme } from "@/shell/ui/use-theme";
import {
  PhotoVerifiedBadge,
  VerifiedBadge,
  verificationA11yParts,
  visibleVerificationBadges,
} from "@/shell/ui/verification-badges";

/**
 * The row looks components up here by badge kind, so each kind that `visibleVerificationBadges`
 * can return needs an entry. An undefined component would make React throw.
 */
const BADGES = { devotee: VerifiedBadge, photo: PhotoVerifiedBadge };

type Props = { card: PersonCard; onPress: (userId: string) => void };

export function PersonCardRow({ card, onPress }: Props) {
  const { colors } = useTheme();
  // One limit serves the name and both detail lines, so they are cut off by the same rule.
  const nameLines = useNameLines();
  const { userId, name, avatarUrl } = card;
  // Both this and the place may be empty. `filter(Boolean)` keeps empty parts out of the spoken
  // label, so a card with a name and a place but no line reads as "name, place" with a single
  // comma.
  const line = personLine(card);
  const place = personPlace(card);
  return (
    <Touchable
      aria-label={[name, line, place, ...verificationA11yParts(card)].filter(Boolean).join(", ")}
      onPress={() => onPress(userId)}
      style={styles.row}
    >
      <ChatAvatar id={userId} name={name} uri={avatarUrl} size={52} />
      <View style={styles.texts}>
        <View style={styles.heading}>
          <Text numberOfLines={nameLines} style={[styles.name, { color: colors.text0 }]}>
            {name}
          </Text>
          <View aria-hidden importantForAccessibility="no-hide-descendants" style={styles.badges}>
            {visibleVerificationBadges(card).map((badge) => {
              // The capital letter matters: JSX takes a lower-case tag for a built-in element, not
              // for a variable.
              const Badge = BADGES[badge];
              return <Badge key={badge} variant="dot" />;
            })}
          </View>
        </View>
        {line ? (
          <Text numberOfLines={nameLines} style={[styles.line, { color: colors.text1 }]}>
            {line}
          </Text>
        ) : null}
        {place ? (
          <Text numberOfLines={nameLines} style={[styles.line, { color: colors.text1 }]}>
            {place}
          </Text>
        ) : null}
      </View>
    </Touchable>
  );
}

/**
 * `flexShrink` on the name makes a long name give way, so the badges beside it keep their room.
 */
const styles = StyleSheet.create({
  row: { minHeight: 76, flexDirection: "row", alignItems: "center", gap: 12, paddingVertical: 10 },
  texts: { flex: 1, gap: 2 },
  heading: { flexDirection: "row", alignItems: "center", gap: 8 },
  name: { flexShrink: 1, textAlign: "left", fontFamily: fonts.bodyBold, fontSize: 16, lineHeight: 22 },
  badges: { flexDirection: "row", gap: 4 },
  line: { textAlign: "left", fontFamily: fonts.body, fontSize: 13, lineHeight: 18 },
});
