import { StyleSheet, Text, View } from "react-native";

import { AccountSection } from "../../ui/account-section";
import type { DeliveryVerdict } from "../push-delivery";
import { usePushDelivery } from "../use-push-delivery";

import { Card } from "@/shell/ui/card";
import { PrimaryButton } from "@/shell/ui/primary-button";
import { fonts, type ThemeColors } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

const DOT_COLORS: Record<DeliveryVerdict["tone"], keyof ThemeColors> = {
  ok: "cyan",
  warn: "magenta",
  muted: "text1",
};

/** Whether notifications reach this phone, and what keeps them away. */
export function DevicePushSection() {
  const { colors } = useTheme();
  const { verdict, busy, act } = usePushDelivery();
  const { title, hint, actionLabel, tone } = verdict;
  return (
    <AccountSection title="Уведомления на этом устройстве">
      <Card style={styles.card}>
        <View style={styles.header}>
          <View aria-hidden style={[styles.dot, { backgroundColor: colors[DOT_COLORS[tone]] }]} />
          <Text style={[styles.title, { color: colors.text0 }]}>{title}</Text>
        </View>
        {/* Members copy it when they ask someone for help. */}
        <Text selectable style={[styles.hint, { color: colors.text1 }]}>
          {hint}
        </Text>
        {actionLabel === null ? null : (
          <PrimaryButton label={actionLabel} busy={busy} onPress={act} style={styles.action} />
        )}
      </Card>
    </AccountSection>
  );
}

const styles = StyleSheet.create({
  card: { gap: 8 },
  header: { flexDirection: "row", gap: 10 },
  dot: { width: 8, height: 8, marginTop: 7, borderRadius: 4 },
  title: { flex: 1, fontFamily: fonts.bodySemiBold, fontSize: 16, lineHeight: 22 },
  hint: { fontFamily: fonts.body, fontSize: 14, lineHeight: 20 },
  action: { marginTop: 4 },
});
