import { router } from "expo-router";
import { useEffect, useRef, useState } from "react";
import { type ScrollView, StyleSheet, Text, type TextInput, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { useWayBack } from "@/services/back-to-services";
import { openSearchTarget } from "@/services/search/open-search-target";
import { SEARCH_MAX_QUERY } from "@/services/search/portal-search";
import { createSearchApi } from "@/services/search/portal-search-api";
import type { SearchItem } from "@/services/search/portal-search-view";
import { SearchFindings } from "@/services/search/ui/search-findings";
import { usePortalSearch } from "@/services/search/use-portal-search";
import { portalOpener } from "@/shell/portal/open-web-portal";
import { openDestination } from "@/shell/push/open-destination";
import { useSession } from "@/shell/session/session-context";
import { InlineError } from "@/shell/ui/inline-error";
import { PersonKeyboardAwareScroll } from "@/shell/ui/keyboard";
import { useScreenTopInset } from "@/shell/ui/screen-top-inset";
import { SearchField } from "@/shell/ui/search-field";
import { fonts, hitTarget } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";
import { useTheme } from "@/shell/ui/use-theme";
import { useSingleAction } from "@/shell/use-single-action";
import { appVariant } from "@/shell/variant/app-variant";

export default function SearchScreen() {
  const { colors } = useTheme();
  const top = useScreenTopInset();
  const { bottom } = useSafeAreaInsets();
  const { api } = useSession();
  const [searchApi] = useState(() => createSearchApi(api));
  const [webOrigin] = useState(() => appVariant().webOrigin);
  const [text, setText] = useState("");
  const [message, setMessage] = useState<string | null>(null);
  const search = usePortalSearch(searchApi, text);
  const opening = useSingleAction();
  const goBack = useWayBack();
  const field = useRef<TextInput>(null);
  const scroller = useRef<ScrollView>(null);
  // What is found next starts with its best.
  useEffect(() => scroller.current?.scrollTo({ y: 0, animated: false }), [search.query]);

  const open = async ({ target }: SearchItem) => {
    setMessage(null);
    const result = await openSearchTarget(target, {
      push: (route) => openDestination(router, route),
      opener: portalOpener,
      webOrigin,
    });
    if (result?.kind === "failed") setMessage(result.message);
  };
  return (
    <View style={[styles.screen, { paddingTop: top + 8, backgroundColor: colors.bg0 }]}>
      <View style={styles.bar}>
        <Touchable aria-label="Назад" borderless onPress={goBack} style={styles.back}>
          <Text style={[styles.backGlyph, { color: colors.text0 }]}>‹</Text>
        </Touchable>
        <View style={styles.field}>
          <SearchField
            ref={field}
            autoFocus
            aria-label="Поиск по Talinkora"
            placeholder="Люди, общины, книги, товары…"
            maxLength={SEARCH_MAX_QUERY}
            value={text}
            onChangeText={(value) => {
              setText(value);
              setMessage(null);
            }}
            filled={text.trim() !== ""}
            onClear={() => {
              setText("");
              field.current?.focus();
            }}
          />
        </View>
      </View>
      <PersonKeyboardAwareScroll
        ref={(view) => {
          scroller.current = view;
        }}
        keyboardDismissMode="on-drag"
        contentContainerStyle={[styles.content, { paddingBottom: bottom + 24 }]}
      >
        <Text accessibilityLiveRegion="polite" style={[styles.status, { color: colors.text1 }]}>
          {search.loading ? "Ищем…" : ""}
        </Text>
        {message === null ? null : <InlineError message={message} />}
        <SearchFindings text={text} search={search} onOpen={(item) => opening.run(() => open(item))} />
      </PersonKeyboardAwareScroll>
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  bar: { flexDirection: "row", alignItems: "center", paddingLeft: 4, paddingRight: 16, paddingBottom: 8 },
  back: { width: hitTarget, height: hitTarget, alignItems: "center", justifyContent: "center" },
  backGlyph: { fontFamily: fonts.body, fontSize: 32, lineHeight: 36 },
  field: { flex: 1 },
  content: { gap: 16, paddingHorizontal: 16 },
  // Its line is kept free, so that nothing moves when a search begins.
  status: { height: 16, marginBottom: -8, fontFamily: fonts.body, fontSize: 12, lineHeight: 16 },
});
