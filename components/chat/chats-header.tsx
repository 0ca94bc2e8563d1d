import { router } from "expo-router";
import { Pressable, StyleSheet, Text, View } from "react-native";

import { HOME_SECTION_VIEWS } from "./home-section-views";

import { useFreshUnreadCount } from "@/account/use-fresh-unread-count";
import { shownHomeSections, useHomeSections } from "@/chat/home-sections";
import { NotificationBell } from "@/components/account/notification-bell";
import { isRouteReady } from "@/shell/ready-routes";
import { useSession } from "@/shell/session/session-context";
import { InlineError } from "@/shell/ui/inline-error";
import { RetryButton } from "@/shell/ui/retry-button";
import { useScreenTopInset } from "@/shell/ui/screen-top-inset";
import { fonts, hitTarget, pressedStyle, radius, ripple } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";
import { WebPortalButton } from "@/shell/ui/web-portal-button";

type Props = {
  requestsCount: number;
  /** Why the conversations shown are not the latest. */
  error: string | null;
  retrying: boolean;
  onRetry: () => void;
};

/** What stands above the conversations and scrolls with them. */
export function ChatsHeader({ requestsCount, error, retrying, onRetry }: Props) {
  const top = useScreenTopInset();
  const { user } = useSession();
  const sections = shownHomeSections(useHomeSections(), { hasUser: user !== null });
  return (
    <View style={[styles.header, { paddingTop: top + 16 }]}>
      <TitleRow />
      {sections.map((key) => {
        const Section = HOME_SECTION_VIEWS[key];
        return Section ? <Section key={key} /> : null;
      })}
      {requestsCount > 0 ? <RequestsRow count={requestsCount} /> : null}
      {error !== null ? (
        <View style={styles.failure}>
          <InlineError message={error} />
          <RetryButton onPress={onRetry} busy={retrying} />
        </View>
      ) : null}
    </View>
  );
}

function TitleRow() {
  const { colors } = useTheme();
  return (
    <View style={styles.titleRow}>
      <Text
        role="heading"
        numberOfLines={1}
        adjustsFontSizeToFit
        style={[styles.title, { color: colors.text0 }]}
      >
        Чаты
      </Text>
      {isRouteReady("/notifications") ? <FreshBell /> : null}
      <Pressable
        role="button"
        aria-label="Новая беседа"
        accessibilityHint="Открывает форму новой группы или канала"
        onPress={() => router.navigate("/chat/new")}
        android_ripple={ripple(colors.glassBorder)}
        style={({ pressed }) => [
          styles.create,
          { backgroundColor: colors.glass, borderColor: colors.glassBorder },
          pressedStyle(pressed),
        ]}
      >
        <Text style={[styles.createText, { color: colors.text0 }]}>Новая</Text>
      </Pressable>
      <WebPortalButton variant="emblem" />
    </View>
  );
}

function FreshBell() {
  useFreshUnreadCount();
  return <NotificationBell />;
}

function RequestsRow({ count }: { count: number }) {
  const { colors } = useTheme();
  const label = `Запросов на переписку: ${count}`;
  return (
    <Pressable
      role="button"
      aria-label={label}
      accessibilityHint="Открывает список запросов"
      onPress={() => router.navigate("/chat/requests")}
      android_ripple={ripple(colors.glassBorder)}
      style={({ pressed }) => [
        styles.requests,
        { backgroundColor: colors.glass, borderColor: colors.glassBorder },
        pressedStyle(pressed),
      ]}
    >
      <Text style={[styles.requestsText, { color: colors.text0 }]}>{label}</Text>
      <Text style={[styles.chevron, { color: colors.text1 }]}>›</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  header: { gap: 16, paddingHorizontal: 16, paddingBottom: 8 },
  titleRow: { flexDirection: "row", alignItems: "center", gap: 8 },
  title: { flex: 1, fontFamily: fonts.displayBold, fontSize: 24, lineHeight: 32 },
  create: {
    minHeight: hitTarget,
    paddingHorizontal: 14,
    justifyContent: "center",
    borderWidth: 1,
    borderRadius: radius.sm,
    overflow: "hidden",
  },
  createText: { fontFamily: fonts.bodySemiBold, fontSize: 14, lineHeight: 20 },
  requests: {
    flexDirection: "row",
    alignItems: "center",
    gap: 12,
    minHeight: hitTarget + 8,
    paddingHorizontal: 16,
    borderWidth: 1,
    borderRadius: radius.md,
    overflow: "hidden",
  },
  requestsText: { flex: 1, fontFamily: fonts.bodySemiBold, fontSize: 15, lineHeight: 20 },
  chevron: { fontFamily: fonts.body, fontSize: 22, lineHeight: 26 },
  failure: { gap: 12 },
});
