import { useState } from "react";
import { Image, Pressable, StyleSheet, Text, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";
import Svg, { Path } from "react-native-svg";

import { confirmButtonPalette, Dialog, DialogButton } from "./dialog";
import { InlineError } from "./inline-error";
import { fonts, hitTarget, pressedStyle, radius, ripple } from "./theme";
import { useTheme } from "./use-theme";

import { openWebPortal, portalOpener, webPortalUrl } from "@/shell/portal/open-web-portal";
import { appVariant } from "@/shell/variant/app-variant";

export const WEB_PORTAL_LABEL = "Открыть сайт";
export const WEB_PORTAL_HINT = "Откроется полная веб-версия портала в браузере";

const BRAND_MARKS = {
  light: require("@/assets/brand-mark-light.png"),
  dark: require("@/assets/brand-mark-dark.png"),
};

/** Opens the portal's web site: a labelled button in the screen's corner, or the emblem in a header. */
export function WebPortalButton({ variant = "corner" }: { variant?: "corner" | "emblem" }) {
  const { scheme, colors } = useTheme();
  const { top } = useSafeAreaInsets();
  const [failure, setFailure] = useState<string | null>(null);

  const open = async () => {
    setFailure(null);
    const result = await openWebPortal(webPortalUrl(appVariant().webOrigin), portalOpener);
    if (result.kind === "failed") setFailure(result.message);
  };
  const button = {
    role: "link",
    accessibilityHint: WEB_PORTAL_HINT,
    onPress: () => void open(),
    android_ripple: ripple(colors.glassBorder),
  } as const;
  const frame = { borderColor: colors.glassBorder, backgroundColor: colors.glass };

  if (variant === "emblem") {
    const close = () => setFailure(null);
    return (
      <>
        <Pressable
          {...button}
          aria-label="Открыть портал Talinkora"
          style={({ pressed }) => [styles.button, frame, pressedStyle(pressed)]}
        >
          <Image source={BRAND_MARKS[scheme]} alt="" style={styles.mark} />
        </Pressable>
        <Dialog visible={failure !== null} label="Сайт не открылся" onClose={close}>
          <InlineError message={failure ?? ""} />
          <View style={styles.dialogButtons}>
            <DialogButton
              label="Понятно"
              spokenLabel="Закрыть сообщение"
              palette={confirmButtonPalette(false, colors)}
              onPress={close}
            />
          </View>
        </Dialog>
      </>
    );
  }
  return (
    <View style={[styles.corner, { top: top + 8 }]}>
      <Pressable
        {...button}
        aria-label={WEB_PORTAL_LABEL}
        style={({ pressed }) => [styles.button, styles.labelled, frame, pressedStyle(pressed)]}
      >
        <Text style={[styles.label, { color: colors.text0 }]}>{WEB_PORTAL_LABEL}</Text>
        <OutwardLinkGlyph color={colors.text0} />
      </Pressable>
      {failure ? (
        <View style={styles.failure}>
          <InlineError message={failure} />
        </View>
      ) : null}
    </View>
  );
}

function OutwardLinkGlyph({ color }: { color: string }) {
  return (
    <Svg width={16} height={16} viewBox="0 0 24 24" aria-hidden>
      <Path
        d="M10.5 5H4V20H19V13.5M14.5 4H20V9.5M20 4 11 13"
        fill="none"
        stroke={color}
        strokeWidth={2}
        strokeLinecap="round"
        strokeLinejoin="round"
      />
    </Svg>
  );
}

const styles = StyleSheet.create({
  button: {
    minWidth: hitTarget,
    minHeight: hitTarget,
    alignItems: "center",
    justifyContent: "center",
    borderWidth: 1,
    borderRadius: radius.sm,
    overflow: "hidden",
  },
  labelled: { flexDirection: "row", gap: 8, paddingHorizontal: 14 },
  label: { fontFamily: fonts.bodySemiBold, fontSize: 14, lineHeight: 20 },
  mark: { width: 36, height: 36 },
  corner: {
    position: "absolute",
    right: 16,
    zIndex: 1,
    alignItems: "flex-end",
    gap: 8,
    pointerEvents: "box-none",
  },
  failure: { maxWidth: 260 },
  dialogButtons: { flexDirection: "row" },
});
