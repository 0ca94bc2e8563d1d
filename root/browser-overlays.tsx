import { usePathname } from "expo-router";
import { useEffect, useEffectEvent } from "react";
import { StyleSheet, Text } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { usePendingBanner } from "@/platform/local-notifications";
import { PressArea } from "@/shell/ui/press-area";
import { fonts, hitTarget, radius } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

/** The notifications, which a phone's system draws itself and a browser leaves to the page. */
export function BrowserOverlays() {
  const { colors } = useTheme();
  const { top } = useSafeAreaInsets();
  const banner = usePendingBanner();
  const pathname = usePathname();
  // It would cover the header of the next screen, which may be the very one it tells of.
  const close = useEffectEvent(() => banner?.close());
  useEffect(() => close(), [pathname]);
  if (!banner) return null;
  const { title, body } = banner.content;
  return (
    <PressArea
      role="button"
      aria-label={body ? `${title}. ${body}` : title}
      onPress={banner.tap}
      style={[styles.banner, { top: top + 8, backgroundColor: colors.bg1, borderColor: colors.glassBorder }]}
    >
      <Text numberOfLines={1} style={[styles.title, { color: colors.text0 }]}>
        {title}
      </Text>
      {body ? (
        <Text numberOfLines={2} style={[styles.body, { color: colors.text1 }]}>
          {body}
        </Text>
      ) : null}
    </PressArea>
  );
}

const styles = StyleSheet.create({
  banner: {
    position: "absolute",
    left: 8,
    right: 8,
    minHeight: hitTarget,
    padding: 12,
    gap: 2,
    borderWidth: 1,
    borderRadius: radius.md,
  },
  title: { fontFamily: fonts.bodyBold, fontSize: 15, lineHeight: 20 },
  body: { fontFamily: fonts.body, fontSize: 14, lineHeight: 19 },
});
