import { StyleSheet, Text, View } from "react-native";

import { telegramLaunch } from "../../telegram-launch";
import { AccountSection } from "../../ui/account-section";
import type { TelegramNotifications } from "../telegram-notifications";
import { describeTelegramNotificationsSection } from "../telegram-section-view";

import { Button } from "@/shell/ui/button";
import { Card } from "@/shell/ui/card";
import { InlineError } from "@/shell/ui/inline-error";
import { SwitchRow } from "@/shell/ui/switch-row";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";
import { appVariant } from "@/shell/variant/app-variant";

/** Notifications that come as messages of the portal's Telegram bot. */
export function TelegramNotificationsSection(notifications: TelegramNotifications) {
  const { colors } = useTheme();
  const { connected, enabled, busy, error, onToggle, onEnable } = notifications;
  const { telegramBotHandle } = appVariant();
  const view = describeTelegramNotificationsSection({
    inTelegram: telegramLaunch !== null,
    connected,
    telegramBotHandle,
  });
  const label = `Сообщения от ${telegramBotHandle}`;
  return (
    <AccountSection title="Уведомления в Telegram">
      {view.showToggle ? (
        <Card style={styles.switchCard}>
          <SwitchRow
            label={label}
            spokenLabel="Получать уведомления от бота Talinkora в Telegram"
            note="Личные сообщения и звонки со ссылкой в переписку."
            on={enabled}
            onChange={onToggle}
            disabled={busy}
            tone="cyan"
          />
        </Card>
      ) : (
        <Card style={styles.card}>
          <View style={styles.texts}>
            <Text style={[styles.label, { color: colors.text0 }]}>{label}</Text>
            <Text style={[styles.note, { color: colors.text1 }]}>
              {view.hint ?? "Разрешите боту писать вам, чтобы получать уведомления здесь."}
            </Text>
          </View>
          {view.showEnableButton ? (
            <Button label="Разрешить боту писать мне" busy={busy} onPress={onEnable} />
          ) : null}
        </Card>
      )}
      {error === null ? null : <InlineError message={error} />}
    </AccountSection>
  );
}

const styles = StyleSheet.create({
  switchCard: { paddingVertical: 4 },
  card: { gap: 12 },
  texts: { gap: 4 },
  label: { fontFamily: fonts.bodySemiBold, fontSize: 16, lineHeight: 22 },
  note: { fontFamily: fonts.body, fontSize: 13, lineHeight: 18 },
});
