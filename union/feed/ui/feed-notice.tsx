/*
 * Shows a card above the usual feed when flags or a collection change who is in it, with a button
 * back. noticeText picks a single sentence, and null from it means that there is no card.
 */
import { StyleSheet, Text } from "react-native";

import { UnionButton } from "../../ui/union-button";
import type { RecommendationFilters } from "../../union-api";

import { Card } from "@/shell/ui/card";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

type Props = {
  filters: RecommendationFilters;
  /** The collection that is shown. */
  title: string | null;
  onReset: () => void;
};

/** Says why others are shown than usual. */
export function FeedNotice({ filters, title, onReset }: Props) {
  const { colors } = useTheme();
  const text = noticeText(filters, title);
  if (text === null) return null;
  return (
    <Card style={styles.card}>
      <Text style={[styles.text, { color: colors.text1 }]}>{text}</Text>
      <UnionButton kind="secondary" label="Как обычно" onPress={onReset} />
    </Card>
  );
}

/**
 * The widest reason wins: `showAll` covers seen candidates too, so it is asked about first. A
 * collection shown together with seen candidates is announced by the seen ones, and its title is
 * left out.
 */
function noticeText({ showAll, includeSwiped }: RecommendationFilters, title: string | null): string | null {
  if (showAll) return "Показаны все анкеты, включая уже отсмотренные и не подходящие по вашей анкете.";
  if (includeSwiped) return "Показаны и уже отсмотренные анкеты.";
  // A null title passes through as null.
  return title && `Подборка «${title}».`;
}

const styles = StyleSheet.create({
  card: { flexDirection: "row", alignItems: "center", gap: 12 },
  text: { flex: 1, fontFamily: fonts.body, fontSize: 14, lineHeight: 20 },
});
