/*
 * Draws the top of the chats tab: the title with its buttons, the optional sections, a link to the
 * requests and a note when reloading failed. Which sections stand here, and in what order, comes
 * from the stored switches together with whether someone is signed in; a table then turns each key
 * into its component. The conversations' own state comes in through props, so retrying is left to
 * the caller.
 */
import { router } from "expo-router";
import { StyleSheet, Text, View } from "react-native";

import { shownHomeSections, useHomeSections } from "../home-sections";
import { HOME_SECTION_VIEWS } from "./home-section-views";

import { NotificationBell } from "@/account/notifications/ui/notification-bell";
import { useFreshUnreadCount } from "@/account/notifications/use-fresh-unread-count";
import { useSession } from "@/shell/session/session-context";
import { HeaderButton } from "@/shell/ui/header-button";
import { LinkRow } from "@/shell/ui/link-row";
import { ReloadError } from "@/shell/ui/load-error";
import { useScreenTopInset } from "@/shell/ui/screen-top-inset";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";
import { WebPortalButton } from "@/shell/ui/web-portal-button";

type Props = {
  /**
   * At 0 the link to the requests is not drawn at all.
   */
  requestsCount: number;
  /** Why the conversations shown are not the latest. */
  error: string | null;
  retrying: boolean;
  /**
   * Can be reached only while error is not null, since the button comes with the message.
   */
  onRetry: () => void;
};

/** What stands above the conversations and scrolls with them. */
export function ChatsHeader({ requestsCount, error, retrying, onRetry }: Props) {
  const top = useScreenTopInset();
  const { user } = useSession();
  // The switches alone don't decide: the rule is also told whether there is a user, and the list
  // changes when one signs in or out.
  const sections = shownHomeSections(useHomeSections(), { hasUser: user !== null });
  return (
    <View style={[styles.header, { paddingTop: top + 16 }]}>
      <TitleRow />
      {sections.map((key) => {
        // The capital letter matters: JSX takes a name in small letters for a built-in element,
        // not for a variable.
        const Section = HOME_SECTION_VIEWS[key];
        return <Section key={key} />;
      })}
      {requestsCount > 0 ? (
        <LinkRow
          label={`Запросов на переписку: ${requestsCount}`}
          hint="Открывает список запросов"
          onPress={() => router.navigate("/chat/requests")}
        />
      ) : null}
      {error !== null ? <ReloadError message={error} retrying={retrying} onRetry={onRetry} /> : null}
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
      <FreshBell />
      <HeaderButton
        label="Новая беседа"
        hint="Открывает форму новой группы или канала"
        onPress={() => router.navigate("/chat/new")}
        style={styles.create}
      >
        <Text style={[styles.createText, { color: colors.text0 }]}>Новая</Text>
      </HeaderButton>
      <WebPortalButton variant="emblem" />
    </View>
  );
}

/**
 * The hook has a component of its own, so a redraw it causes stays with the bell and leaves the
 * title and the sections alone.
 */
function FreshBell() {
  useFreshUnreadCount();
  return <NotificationBell />;
}

/**
 * The title takes what the buttons leave of the row, and shrinks its type to stay on one line
 * there.
 */
const styles = StyleSheet.create({
  header: { gap: 16, paddingHorizontal: 16, paddingBottom: 8 },
  titleRow: { flexDirection: "row", alignItems: "center", gap: 8 },
  title: { flex: 1, fontFamily: fonts.displayBold, fontSize: 24, lineHeight: 32 },
  create: { paddingHorizontal: 14 },
  createText: { fontFamily: fonts.bodySemiBold, fontSize: 14, lineHeight: 20 },
});
