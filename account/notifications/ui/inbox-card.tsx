import { StyleSheet, Text, View } from "react-native";

import { formatWhen, type InboxItem } from "../inbox-rules";
import { cardAccessibilityHint, cardAccessibilityLabel, categoryLabel, markView } from "../inbox-texts";

import { fonts, hitTarget, radius } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";
import { useTheme } from "@/shell/ui/use-theme";

type Props = {
  item: InboxItem;
  now: Date;
  /** Whether it leads out of the app. */
  opensSite: boolean;
  onPress: (item: InboxItem) => void;
};

/** One notification, read out as a whole. */
export function NotificationCard({ item, now, opensSite, onPress }: Props) {
  const { colors } = useTheme();
  const { title, body, category } = item;
  const unread = item.readAt === null;
  const when = formatWhen(item.createdAt, now);
  const mark = markView(item.mark);
  return (
    <Touchable
      aria-label={cardAccessibilityLabel({ ...item, when, unread })}
      accessibilityHint={cardAccessibilityHint(opensSite)}
      onPress={() => onPress(item)}
      style={[
        styles.card,
        { backgroundColor: colors.glass, borderColor: unread ? colors.magenta : colors.glassBorder },
      ]}
    >
      <View aria-hidden importantForAccessibility="no-hide-descendants" style={styles.content}>
        <View style={[styles.dot, unread && { backgroundColor: colors.magenta }]} />
        <View style={styles.column}>
          <View style={styles.top}>
            <Text numberOfLines={1} style={[styles.category, { color: colors.text1 }]}>
              {categoryLabel(category)}
            </Text>
            <Text style={[styles.when, { color: colors.text1 }]}>{when}</Text>
          </View>
          <Text
            numberOfLines={2}
            style={[
              styles.title,
              unread ? [styles.unread, { color: colors.text0 }] : { color: colors.text1 },
            ]}
          >
            {title}
          </Text>
          {body ? (
            <Text selectable numberOfLines={4} style={[styles.body, { color: colors.text1 }]}>
              {body}
            </Text>
          ) : null}
          {mark ? (
            <Text style={[styles.mark, { color: colors.text0, borderColor: colors[mark.border] }]}>
              {mark.label}
            </Text>
          ) : null}
        </View>
      </View>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  card: {
    minHeight: hitTarget,
    paddingVertical: 12,
    paddingLeft: 12,
    paddingRight: 16,
    borderWidth: 1,
    borderRadius: radius.md,
    overflow: "hidden",
  },
  content: { flexDirection: "row", gap: 10 },
  dot: { width: 8, height: 8, marginTop: 5, borderRadius: 4 },
  column: { flex: 1, gap: 4 },
  top: { flexDirection: "row", gap: 12 },
  category: { flex: 1, fontFamily: fonts.bodySemiBold, fontSize: 12, lineHeight: 18 },
  when: { fontFamily: fonts.body, fontSize: 12, lineHeight: 18 },
  title: { fontFamily: fonts.bodySemiBold, fontSize: 15, lineHeight: 21 },
  unread: { fontFamily: fonts.bodyBold },
  body: { fontFamily: fonts.body, fontSize: 14, lineHeight: 20 },
  mark: {
    alignSelf: "flex-end",
    marginTop: 4,
    paddingHorizontal: 10,
    paddingVertical: 3,
    borderWidth: 1,
    borderRadius: 999,
    fontFamily: fonts.bodySemiBold,
    fontSize: 12,
    lineHeight: 16,
  },
});
