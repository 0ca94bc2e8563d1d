/*
 * Picks what to show for the text in the search field: a hint, a spinner, an error with a retry,
 * the rows, or word that nothing was found. The text is judged first, as it can be newer than what
 * the hook has found. It is normalized just as the hook does it, so comparing the two queries
 * tells whether the view belongs to this text. A press on a row goes up through onOpen.
 */
import { ActivityIndicator, StyleSheet, Text, View } from "react-native";

import { normalizeSearchQuery, searchesChats } from "../portal-search";
import { SEARCH_SCOPE_HINT, unavailableNote, type SearchGroup, type SearchItem } from "../portal-search-view";
import type { usePortalSearch } from "../use-portal-search";
import { SearchResultRow } from "./search-result-row";

import { Card } from "@/shell/ui/card";
import { LoadError } from "@/shell/ui/load-error";
import { fonts, radius } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

type Props = {
  /** What the search field holds. */
  text: string;
  search: ReturnType<typeof usePortalSearch>;
  onOpen: (item: SearchItem) => void;
};

/**
 * What the search found, or what it waits for. During the next search the rows stay until new ones come; whatever
 * else was said of the former one would be untrue by then.
 */
export function SearchFindings({ text, search: { query: foundFor, view, loading, retry }, onOpen }: Props) {
  const { colors } = useTheme();
  const query = normalizeSearchQuery(text);
  // Blank text also normalizes to null, so this check must come first, or an empty field would ask
  // for two characters.
  if (text.trim() === "") return <Hint>{SEARCH_SCOPE_HINT}</Hint>;
  if (query === null) return <Hint>Нужно хотя бы два символа.</Hint>;
  // With no earlier view there is only the spinner; loading is already true while the hook waits
  // for typing to pause.
  if (view === null) return loading ? <ActivityIndicator color={colors.magenta} /> : null;

  // After a search for "лес" the text "лес " is not stale, since both normalize alike; "лесн" is.
  const stale = foundFor !== query;
  if (stale) return view.kind === "results" ? <Groups groups={view.groups} onOpen={onOpen} /> : null;
  // A retry keeps the query, so the message stays in place and loading shows through `retrying`.
  if (view.kind === "error") {
    return (
      <LoadError
        message="Поиск не ответил — похоже, нет соединения. Проверьте интернет и повторите."
        retrying={loading}
        onRetry={retry}
      />
    );
  }
  // The note goes under an empty result too, as a source that didn't answer may have had
  // something.
  const note = unavailableNote(view.unavailable);
  return (
    <>
      {view.kind === "results" ? (
        <Groups groups={view.groups} onOpen={onOpen} />
      ) : (
        <NothingFound query={query} />
      )}
      {note === null ? null : <Hint>{note}</Hint>}
    </>
  );
}

/**
 * Item keys need to differ only within their group, as each group maps its own rows. The line is
 * drawn above every row but the first.
 */
function Groups({ groups, onOpen }: { groups: readonly SearchGroup[]; onOpen: Props["onOpen"] }) {
  const { colors } = useTheme();
  return groups.map(({ id, title, items }) => (
    <View key={id} style={styles.group}>
      <Text role="heading" style={[styles.heading, { color: colors.text1 }]}>
        {title}
      </Text>
      <Card style={styles.rows}>
        {items.map((item, index) => (
          <View key={item.key} style={index > 0 && [styles.next, { borderColor: colors.glassBorder }]}>
            <SearchResultRow item={item} onPress={onOpen} />
          </View>
        ))}
      </Card>
    </View>
  ));
}

/**
 * For «ле» the conversations weren't searched, so the text says from how many letters they are;
 * for «лес» that sentence is left out.
 */
function NothingFound({ query }: { query: string }) {
  const { colors } = useTheme();
  return (
    <Card style={styles.empty}>
      <Text style={[styles.title, { color: colors.text0 }]}>По запросу «{query}» ничего не нашлось</Text>
      <Text style={[styles.text, { color: colors.text1 }]}>
        Попробуйте другое слово или запрос короче.
        {searchesChats(query) ? "" : " Переписку ищем с трёх букв."}
      </Text>
    </Card>
  );
}

function Hint({ children }: { children: string }) {
  const { colors } = useTheme();
  return <Text style={[styles.text, { color: colors.text1 }]}>{children}</Text>;
}

/**
 * The rows bring their own padding, so the card has none and the lines between rows reach its
 * edges; the hidden overflow keeps them inside the rounded corners.
 */
const styles = StyleSheet.create({
  group: { gap: 8 },
  heading: {
    fontFamily: fonts.bodyBold,
    fontSize: 12,
    lineHeight: 16,
    letterSpacing: 0.6,
    textTransform: "uppercase",
  },
  rows: { padding: 0, borderRadius: radius.md, overflow: "hidden" },
  next: { borderTopWidth: 1 },
  empty: { gap: 6 },
  title: { fontFamily: fonts.bodyBold, fontSize: 16, lineHeight: 22 },
  text: { fontFamily: fonts.body, fontSize: 14, lineHeight: 20 },
});
