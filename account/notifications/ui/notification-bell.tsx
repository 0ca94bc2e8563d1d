import { router } from "expo-router";
import { StyleSheet, Text, View } from "react-native";

import { badgeLabel } from "../inbox-rules";
import { useUnreadCount } from "../unread-count";

import { HeaderButton } from "@/shell/ui/header-button";
import { LineIcon } from "@/shell/ui/line-icon";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

const BELL = "M6 10a6 6 0 0 1 12 0c0 5 2 6.5 2 6.5H4S6 15 6 10ZM10 20a2.2 2.2 0 0 0 4 0";

/** Opens the notification inbox and tells how many are unread there. */
export function NotificationBell() {
  const { colors } = useTheme();
  const count = useUnreadCount();
  const badge = badgeLabel(count);
  return (
    <View>
      <HeaderButton
        label={badge === null ? "Уведомления" : `Уведомления, непрочитанных: ${count}`}
        hint="Открывает ленту уведомлений"
        onPress={() => router.navigate("/notifications")}
      >
        <LineIcon path={BELL} color={colors.text0} size={22} strokeWidth={1.8} />
      </HeaderButton>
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
