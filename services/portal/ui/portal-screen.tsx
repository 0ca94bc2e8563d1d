/*
 * Draws one page of the portal below a button that leads back. PortalScreen takes the path from
 * the route and keys PortalPage by it, so another path starts with fresh state. PortalPage gets
 * the address and the frame's condition from usePortalFrame, shows nothing, a failure text or the
 * frame with a spinner, and reports the frame's load and window back to that hook.
 */
import { Stack, useRoute } from "expo-router";
import { useState } from "react";
import { ActivityIndicator, StyleSheet, Text, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import * as v from "valibot";

import { useWayBack } from "../../back-to-services";
import { usePortalFrame } from "../use-portal-frame";

import { InlineFrame } from "@/platform/inline-frame";
import { read } from "@/shell/api/schema";
import { CentredText } from "@/shell/ui/centred-text";
import { fonts } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";
import { useTheme } from "@/shell/ui/use-theme";

const NAME = "Сервис Talinkora";
const portalParams = v.object({ path: v.string() });

/** A page of the portal's site inside the app, signed in as the member. */
export function PortalScreen() {
  const { colors } = useTheme();
  const { top, bottom } = useSafeAreaInsets();
  const goBack = useWayBack();
  // The router's own hook for parameters decodes them once more, and a "%26" in the page's query would end it.
  const path = read(portalParams, useRoute().params)?.path ?? "/";
  return (
    <View style={[styles.screen, { backgroundColor: colors.bg0, paddingTop: top, paddingBottom: bottom }]}>
      <Stack.Screen options={{ title: NAME }} />
      <Touchable aria-label="Назад к сервисам" onPress={goBack} style={styles.back}>
        <Text style={[styles.backText, { color: colors.text0 }]}>← Назад к сервисам</Text>
      </Touchable>
      <PortalPage key={path} path={path} />
    </View>
  );
}

function PortalPage({ path }: { path: string }) {
  const { colors, scheme } = useTheme();
  const { address, isClosed, reachable, visible, key, loaded, setWindow } = usePortalFrame(path, scheme);
  // Holds the key of the frame that loaded, not a flag: when the key changes, the comparison below
  // fails by itself and the spinner returns until the new frame has loaded.
  const [loadedKey, setLoadedKey] = useState<string | null>(null);

  // The address stays set in the closed phase, so without this check the frame would still be
  // drawn. Both early returns come after the hooks, whose order must be the same in each render.
  if (isClosed) return null;
  if (address === null) {
    return (
      <View style={styles.middle}>
        <CentredText
          role="alert"
          accessibilityLiveRegion="polite"
          style={[styles.failure, { color: colors.text0 }]}
        >
          Не удалось восстановить сессию портала.
        </CentredText>
      </View>
    );
  }
  // The spinner goes once this very frame has loaded and is visible. While the portal isn't
  // reachable there is no frame to load, so the spinner is all that shows.
  return (
    <View style={styles.page}>
      {loadedKey === key && visible ? null : (
        <View style={[StyleSheet.absoluteFill, styles.middle]}>
          <ActivityIndicator accessibilityLabel="Загрузка" color={colors.magenta} />
        </View>
      )}
      {reachable ? (
        <InlineFrame
          key={key}
          title={NAME}
          address={address}
          visible={visible}
          onLoad={() => {
            // The key is the one this frame was rendered with, so a late load of a replaced frame
            // can't hide the spinner of the next.
            setLoadedKey(key);
            loaded();
          }}
          onWindow={setWindow}
        />
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  back: { alignSelf: "flex-start", justifyContent: "center", minHeight: 48, paddingHorizontal: 16 },
  backText: { fontFamily: fonts.bodySemiBold, fontSize: 16, lineHeight: 22 },
  page: { flex: 1 },
  middle: { flex: 1, alignItems: "center", justifyContent: "center", padding: 24 },
  failure: { fontFamily: fonts.body, fontSize: 16, lineHeight: 24 },
});
