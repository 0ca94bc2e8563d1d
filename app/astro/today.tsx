import { Stack } from "expo-router";
import { ActivityIndicator, StyleSheet, Text, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { NEEDS_BIRTH_DATA, SITE_LOGIN_NOTE, TODAY_TITLE } from "@/astro/today-description";
import { TodayCard } from "@/astro/ui/today-card";
import { useAstroToday } from "@/astro/use-astro-today";
import { PullToRefresh } from "@/platform/pull-to-refresh";
import { Card } from "@/shell/ui/card";
import { InlineError } from "@/shell/ui/inline-error";
import { LoadError } from "@/shell/ui/load-error";
import { PrimaryButton } from "@/shell/ui/primary-button";
import { RetryButton } from "@/shell/ui/retry-button";
import { RoomForCall } from "@/shell/ui/room-for-call";
import { ScrollingPage } from "@/shell/ui/scrolling-page";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";
import { appCapabilities } from "@/shell/variant/app-variant";

export default function AstroTodayScreen() {
  return (
    <>
      <Stack.Screen options={{ headerShown: true, title: TODAY_TITLE }} />
      <Today />
    </>
  );
}

function Today() {
  const { colors } = useTheme();
  const { bottom } = useSafeAreaInsets();
  const { state, busy, refreshing, linkError, retry, refresh, openChart, openBirthData } = useAstroToday();
  const leadsToSite = appCapabilities().siteServiceLinks;

  if (state.kind === "loading") {
    return (
      <View style={[styles.loading, { backgroundColor: colors.bg0 }]}>
        <ActivityIndicator
          accessibilityLabel="Загружаем персональный день"
          color={colors.magenta}
          size="large"
        />
      </View>
    );
  }
  return (
    <ScrollingPage
      refreshControl={<PullToRefresh refreshing={refreshing} onRefresh={refresh} color={colors.magenta} />}
      contentContainerStyle={[styles.page, { paddingBottom: bottom + 24 }]}
    >
      <RoomForCall />
      {state.kind === "error" ? <LoadError message={state.message} retrying={busy} onRetry={retry} /> : null}
      {state.kind === "needs-birth-data" ? (
        <BirthDataCard busy={busy} onRecheck={retry} onOpenSite={leadsToSite ? openBirthData : null} />
      ) : null}
      {state.kind === "ready" ? (
        <TodayCard state={state} onOpenChart={leadsToSite ? openChart : null} />
      ) : null}
      {linkError === null ? null : <InlineError message={linkError} />}
    </ScrollingPage>
  );
}

type BirthDataCardProps = { busy: boolean; onRecheck: () => void; onOpenSite: (() => void) | null };

function BirthDataCard({ busy, onRecheck, onOpenSite }: BirthDataCardProps) {
  const { colors } = useTheme();
  const { title, body, action, recheck } = NEEDS_BIRTH_DATA;
  return (
    <Card style={styles.card}>
      <Text role="heading" style={[styles.title, { color: colors.text0 }]}>
        {title}
      </Text>
      <Text style={[styles.text, { color: colors.text0 }]}>{body}</Text>
      {onOpenSite ? (
        <>
          <PrimaryButton role="link" label={action} hint={SITE_LOGIN_NOTE} onPress={onOpenSite} />
          <Text style={[styles.note, { color: colors.text1 }]}>{SITE_LOGIN_NOTE}</Text>
        </>
      ) : null}
      <RetryButton label={recheck} busy={busy} onPress={onRecheck} />
    </Card>
  );
}

const styles = StyleSheet.create({
  loading: { flex: 1, alignItems: "center", justifyContent: "center" },
  page: { gap: 16, paddingHorizontal: 16, paddingTop: 12 },
  card: { gap: 12 },
  title: { fontFamily: fonts.displayBold, fontSize: 20, lineHeight: 26 },
  text: { fontFamily: fonts.body, fontSize: 15, lineHeight: 22 },
  note: { fontFamily: fonts.body, fontSize: 14, lineHeight: 20 },
});
