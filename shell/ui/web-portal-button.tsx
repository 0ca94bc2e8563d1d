import { useState } from "react";
import { Image, StyleSheet, Text, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { Dialog, DialogButton } from "./dialog";
import { HeaderButton } from "./header-button";
import { InlineError } from "./inline-error";
import { LineIcon } from "./line-icon";
import { fonts } from "./theme";
import { useTheme } from "./use-theme";

import { openWebPortal, portalOpener, webPortalUrl } from "@/shell/portal/open-web-portal";
import { appVariant } from "@/shell/variant/app-variant";

export const WEB_PORTAL_LABEL = "Открыть сайт";
export const WEB_PORTAL_HINT = "Откроется полная веб-версия портала в браузере";

const BRAND_MARKS = {
  light: require("@/assets/brand-mark-light.png"),
  dark: require("@/assets/brand-mark-dark.png"),
};

const OUTWARD_ARROW = "M10.5 5H4V20H19V13.5M14.5 4H20V9.5M20 4 11 13";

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
  const button = { role: "link", hint: WEB_PORTAL_HINT, onPress: () => void open() } as const;

  if (variant === "emblem") {
    const close = () => setFailure(null);
    return (
      <>
        <HeaderButton {...button} label="Открыть портал Talinkora">
          <Image source={BRAND_MARKS[scheme]} alt="" style={styles.mark} />
        </HeaderButton>
        <Dialog visible={failure !== null} label="Сайт не открылся" onClose={close}>
          <InlineError message={failure ?? ""} />
          <View style={styles.dialogButtons}>
            <DialogButton label="Понятно" spokenLabel="Закрыть сообщение" onPress={close} />
          </View>
        </Dialog>
      </>
    );
  }
  return (
    <View style={[styles.corner, { top: top + 8 }]}>
      <HeaderButton {...button} label={WEB_PORTAL_LABEL} style={styles.labelled}>
        <Text style={[styles.label, { color: colors.text0 }]}>{WEB_PORTAL_LABEL}</Text>
        <LineIcon path={OUTWARD_ARROW} color={colors.text0} size={16} />
      </HeaderButton>
      {failure ? (
        <View style={styles.failure}>
          <InlineError message={failure} />
        </View>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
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
