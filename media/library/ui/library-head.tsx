/*
 * Draws the controls above the library's list: a search field and rows of chips for section, style
 * and order. The state lives in the library object that is passed in; the controls show its values
 * and call its setters. For books only the search and the sections remain. While the styles are
 * null a skeleton holds their place, and an empty list of styles draws nothing.
 */
import { StyleSheet, View } from "react-native";

import { MEDIA_SEARCH_MAX_LENGTH, MEDIA_SORTS } from "../track-query";
import type { MediaLibrary } from "../use-media-library";
import { MediaChips } from "./media-chips";

import { SearchField } from "@/shell/ui/search-field";
import { ChipsSkeleton } from "@/shell/ui/skeletons";
import { useSearchPause } from "@/shell/use-search-pause";

const MEDIA_SEARCH_DEBOUNCE_MS = 350;

/** What the list below can be narrowed by. */
export function LibraryHead({ library }: { library: MediaLibrary }) {
  const { section, sections, styles: musicStyles, style, sort, showsBooks } = library;
  const { searchText, query, search } = library;
  // The first style chip has the value null, which is also what the library holds when no style is
  // chosen.
  return (
    <View style={styles.frame}>
      <LibrarySearch searchText={searchText} query={query} search={search} />
      <MediaChips
        label="Раздел"
        chips={sections.map(({ key, ...chip }) => ({ ...chip, value: key }))}
        value={section}
        onChange={library.chooseSection}
      />
      {showsBooks ? null : (
        <>
          {musicStyles === null ? <ChipsSkeleton /> : null}
          {musicStyles && musicStyles.length > 0 ? (
            <MediaChips
              label="Стиль"
              chips={[
                { value: null, label: "Все стили" },
                ...musicStyles.map(({ slug, title, trackCount }) => ({
                  value: slug,
                  label: title,
                  count: trackCount,
                })),
              ]}
              value={style}
              onChange={library.chooseStyle}
            />
          ) : null}
          <MediaChips label="Порядок" chips={MEDIA_SORTS} value={sort} onChange={library.chooseSort} />
        </>
      )}
    </View>
  );
}

type SearchProps = Pick<MediaLibrary, "searchText" | "query" | "search">;

/**
 * A component of its own because the text is read here: a typed letter redraws this field, while
 * the chips wait for the query to change.
 */
function LibrarySearch({ searchText, query, search }: SearchProps) {
  const text = useSearchPause({
    text: searchText,
    query,
    onSearch: search,
    pauseMs: MEDIA_SEARCH_DEBOUNCE_MS,
  });
  // Submitting searches at once with what the store holds at that moment, without waiting for the
  // pause.
  return (
    <View style={styles.search}>
      <SearchField
        aria-label="Поиск по Медиатеке"
        placeholder="Название или исполнитель"
        maxLength={MEDIA_SEARCH_MAX_LENGTH}
        value={text}
        onChangeText={searchText.set}
        onSubmitEditing={() => search(searchText.get())}
        filled={text.trim() !== ""}
        onClear={() => {
          // Both are set, since clearing the text alone would leave the old query in force until
          // the pause is over.
          searchText.set("");
          search("");
        }}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { gap: 8, paddingTop: 12, paddingBottom: 8 },
  search: { paddingHorizontal: 16, paddingBottom: 4 },
});
