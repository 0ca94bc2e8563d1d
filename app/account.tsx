import { router, Stack } from "expo-router";
import { ActivityIndicator, ScrollView, StyleSheet, Text, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { buildStamp, buildStampLabel } from "@/account/build-stamp";
import type { ProviderRow } from "@/account/identities";
import { useTelegramNotifications } from "@/account/notifications/telegram-notifications";
import { DevicePushSection } from "@/account/notifications/ui/device-push-section";
import { NotificationSwitchesSection } from "@/account/notifications/ui/notification-switches-section";
import { TelegramNotificationsSection } from "@/account/notifications/ui/telegram-notifications-section";
import { useNotificationSwitches } from "@/account/notifications/use-notification-switches";
import { AccountDeletion } from "@/account/ui/account-deletion";
import { MemberCard } from "@/account/ui/member-card";
import { ProviderRowView } from "@/account/ui/provider-row";
import { SignOutButton } from "@/account/ui/sign-out-button";
import { useAccountDeletion } from "@/account/use-account-deletion";
import { useAccountIdentities } from "@/account/use-account-identities";
import { Card } from "@/shell/ui/card";
import { InlineError } from "@/shell/ui/inline-error";
import { InlineNotice } from "@/shell/ui/inline-notice";
import { LinkRow } from "@/shell/ui/link-row";
import { ReloadError } from "@/shell/ui/load-error";
import { LoadFailure } from "@/shell/ui/load-failure";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

export default function AccountScreen() {
  return (
    <>
      <Stack.Screen options={{ headerShown: true, title: "Аккаунт" }} />
      <Account />
    </>
  );
}

function Account() {
  const { colors } = useTheme();
  const { bottom } = useSafeAreaInsets();
  const signIns = useAccountIdentities();
  // Loaded here, so that they are there with the page: it waits for the ways to sign in alone.
  const switches = useNotificationSwitches();
  const telegram = useTelegramNotifications();
  const deletion = useAccountDeletion();
  const { rows, placeholderEmail, error, loading, load } = signIns;

  if (rows === null) {
    return error === null ? (
      <View style={styles.middle}>
        <ActivityIndicator size="large" accessibilityLabel="Загружаем аккаунт" color={colors.magenta} />
      </View>
    ) : (
      <LoadFailure message={error} retrying={loading} onRetry={load} />
    );
  }
  return (
    <ScrollView
      style={{ backgroundColor: colors.bg0 }}
      contentContainerStyle={[styles.page, { paddingBottom: bottom + 24 }]}
    >
      <View style={styles.group}>
        <MemberCard placeholderEmail={placeholderEmail} />
        {placeholderEmail ? (
          <InlineNotice
            tone="gold"
            message="Telegram не сообщает почту — привяжите Google или Яндекс, чтобы не потерять доступ к аккаунту."
          />
        ) : null}
        {signIns.notice ? (
          <InlineNotice
            tone={signIns.notice.kind === "success" ? "cyan" : "magenta"}
            message={signIns.notice.text}
          />
        ) : null}
        {error === null ? null : <ReloadError message={error} retrying={loading} onRetry={load} />}
        {signIns.changeError === null ? null : <InlineError message={signIns.changeError} />}
        <Providers rows={rows} signIns={signIns} />
      </View>
      <DevicePushSection />
      <NotificationSwitchesSection {...switches} />
      <TelegramNotificationsSection {...telegram} />
      <View style={styles.group}>
        <LinkRow
          label="Поддержка"
          note="Написать нам и посмотреть ответы"
          hint="Мои обращения и новое обращение в поддержку"
          onPress={() => router.navigate("/support")}
        />
        <SignOutButton />
      </View>
      <AccountDeletion deletion={deletion} />
      <BuildLine />
    </ScrollView>
  );
}

type ProvidersProps = { rows: readonly ProviderRow[]; signIns: ReturnType<typeof useAccountIdentities> };

function Providers({ rows, signIns }: ProvidersProps) {
  const { colors } = useTheme();
  return (
    <Card style={styles.providers}>
      {rows.map((row, index) => (
        <View
          key={row.provider}
          style={index > 0 && [styles.divided, { borderTopColor: colors.glassBorder }]}
        >
          <ProviderRowView
            row={row}
            busy={signIns.pending.has(row.provider)}
            onLink={() => signIns.link(row)}
            onUnlink={() => signIns.unlink(row)}
          />
        </View>
      ))}
    </Card>
  );
}

function BuildLine() {
  const { colors } = useTheme();
  const label = buildStampLabel(buildStamp());
  return label ? <Text style={[styles.build, { color: colors.text2 }]}>{label}</Text> : null;
}

const styles = StyleSheet.create({
  middle: { flex: 1, alignItems: "center", justifyContent: "center" },
  page: { gap: 24, paddingHorizontal: 16, paddingTop: 12 },
  group: { gap: 12 },
  providers: { paddingVertical: 4 },
  divided: { borderTopWidth: StyleSheet.hairlineWidth },
  build: { fontFamily: fonts.body, fontSize: 12, lineHeight: 16, textAlign: "center" },
});
