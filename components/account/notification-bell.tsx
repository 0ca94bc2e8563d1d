import { router } from "expo-router";
import { Pressable, StyleSheet, Text, View } from "react-native";
import Svg, { Path } from "react-native-svg";

import { badgeLabel } from "@/account/inbox-rules";
import { useUnreadCount } from "@/account/unread-count";
import { fonts, hitTarget, pressedStyle, radius, ripple } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

/** Opens the notification inbox and tells how many are unread there. */
export function NotificationBell() {
  const { colors } = useTheme();
  const count = useUnreadCount();
  const badge = badgeLabel(count);
  return (
    <View>
      <Pressable
        role="button"
        aria-label={badge === null ? "Уведомления" : `Уведомления, непрочитанных: ${count}`}
        accessibilityHint="Открывает ленту уведомлений"
        onPress={() => router.navigate("/notifications")}
        android_ripple={ripple(colors.glassBorder)}
        style={({ pressed }) => [
          styles.button,
          { backgroundColor: colors.glass, borderColor: colors.glassBorder },
          pressedStyle(pressed),
        ]}
      >
        <Svg width={22} height={22} viewBox="0 0 24 24" aria-hidden>
          <Path
            d="M6 10a6 6 0 0 1 12 0c0 5 2 6.5 2 6.5H4S6 15 6 10ZM10 20a2.2 2.2 0 0 0 4 0"
            fill="none"
            stroke={colors.text0}
            strokeWidth={1.8}
            strokeLinecap="round"
            strokeLinejoin="round"
          />
        </Svg>
      </Pressable>
      {badge === null ? null : (
        <View
          aria-hidden
          importantForAccessibility="no-hide-descendants"
          style={[styles.badge, { backgroundColor: colors.mint, borderColor: colors.bg0 }]}
        >
          <Text allowFontScaling={false} style={[styles.digits, { color: colors.onMint }]}>
            {badge}
          </Text>
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  button: {
    minWidth: hitTarget,
    minHeight: hitTarget,
    alignItems: "center",
    justifyContent: "center",
    borderWidth: 1,
    borderRadius: radius.sm,
    overflow: "hidden",
  },
  // Outside the button, which cuts off what leaves its corners.
  badge: {
    position: "absolute",
    top: -6,
    right: -6,
    minWidth: 20,
    height: 20,
    paddingHorizontal: 3,
    alignItems: "center",
    justifyContent: "center",
    borderWidth: 2,
    borderRadius: 10,
    pointerEvents: "none",
  },
  digits: { fontFamily: fonts.monoSemiBold, fontSize: 10, lineHeight: 13, fontVariant: ["tabular-nums"] },
});
