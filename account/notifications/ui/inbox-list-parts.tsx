import { ActivityIndicator, StyleSheet, Text, View } from "react-native";

import type { InboxSection } from "../inbox-rules";

import { Button } from "@/shell/ui/button";
import { Card } from "@/shell/ui/card";
import { CentredText } from "@/shell/ui/centred-text";
import { InlineError } from "@/shell/ui/inline-error";
import { RetryButton } from "@/shell/ui/retry-button";
import { fonts, hitTarget, radius } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";
import { useTheme } from "@/shell/ui/use-theme";

type HeadingProps = {
  section: InboxSection;
  unreadCount: number;
  /** None while a search is shown: the mark would reach beyond what it found. */
  onMarkAllRead: (() => void) | null;
};

export function InboxHeading({ section: { title, unread }, unreadCount, onMarkAllRead }: HeadingProps) {
  const { colors } = useTheme();
  return (
    <View style={styles.heading}>
      <Text role="heading" style={[styles.headingText, { color: unread ? colors.text0 : colors.text1 }]}>
        {unread ? `${title} · ${unreadCount}` : title}
      </Text>
      {unread && onMarkAllRead ? (
        <Button label="Прочитать все" spokenLabel="Отметить все прочитанными" onPress={onMarkAllRead} />
      ) : null}
    </View>
  );
}

type EmptyProps = { query: string; searchActive: boolean; onShowAll: () => void };

export function EmptyInbox({ query, searchActive, onShowAll }: EmptyProps) {
  const { colors } = useTheme();
  return (
    <Card style={styles.empty}>
      <Text style={[styles.emptyTitle, { color: colors.text0 }]}>
        {searchActive ? "Ничего не нашлось" : "Уведомлений нет"}
      </Text>
      <Text style={[styles.text, { color: colors.text1 }]}>
        {searchActive
          ? `По запросу «${query}» в ваших уведомлениях пусто. Ищем по заголовку и тексту — попробуйте другое слово.`
          : "Здесь появляются сообщения, заявки, отклики на объявления и ответы поддержки. Прочитанные остаются на неделю — успеете вернуться."}
      </Text>
      {searchActive ? <RetryButton label="Показать все" onPress={onShowAll} /> : null}
    </Card>
  );
}

type FooterProps = {
  hasMore: boolean;
  loadingMore: boolean;
  moreError: string | null;
  /** The list itself loads, and its next page has to wait. */
  waiting: boolean;
  onMore: () => void;
  onNews: () => void;
};

export function InboxFooter({ hasMore, loadingMore, moreError, waiting, onMore, onNews }: FooterProps) {
  const { colors } = useTheme();
  return (
    <View style={styles.footer}>
      {loadingMore ? <ActivityIndicator color={colors.magenta} style={styles.spinner} /> : null}
      {hasMore && !loadingMore ? (
        <>
          {moreError === null ? null : <InlineError message={moreError} />}
          <RetryButton label="Показать ещё" disabled={waiting} onPress={onMore} />
        </>
      ) : null}
      <Touchable
        role="link"
        aria-label="Что нового"
        accessibilityHint="Откроется раздел новостей на сайте в браузере"
        onPress={onNews}
        style={[styles.news, { borderColor: colors.glassBorder }]}
      >
        <CentredText style={[styles.text, { color: colors.text1 }]}>
          Объявления и новости разработки целиком — «Что нового»
        </CentredText>
      </Touchable>
    </View>
  );
}

const styles = StyleSheet.create({
  heading: { flexDirection: "row", alignItems: "center", gap: 12, minHeight: 28 },
  headingText: { flex: 1, fontFamily: fonts.bodyBold, fontSize: 15, lineHeight: 20 },
  empty: { gap: 12 },
  emptyTitle: { fontFamily: fonts.bodyBold, fontSize: 17, lineHeight: 24 },
  text: { fontFamily: fonts.body, fontSize: 14, lineHeight: 20 },
  footer: { gap: 12 },
  spinner: { height: hitTarget },
  news: {
    minHeight: hitTarget,
    paddingHorizontal: 16,
    paddingVertical: 12,
    justifyContent: "center",
    borderWidth: 1,
    borderRadius: radius.sm,
    overflow: "hidden",
  },
});
