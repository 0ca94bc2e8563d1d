import type { ReactNode } from "react";
import { StyleSheet, Text, View } from "react-native";

import { type CameraAccess, cameraAction, type CameraPurpose, describeCameraAccess } from "../camera-access";

import { openPermissionSettings } from "@/shell/permission-settings";
import { PrimaryButton } from "@/shell/ui/primary-button";
import { fonts, radius } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

type Props = {
  access: CameraAccess;
  onRequest: () => void;
  purpose?: CameraPurpose;
  /** What works without the camera. */
  children?: ReactNode;
};

/** Stands where the camera's picture would be, until the member has allowed it. */
export function CameraGate({ access, onRequest, purpose, children }: Props) {
  const { colors } = useTheme();
  const wording = describeCameraAccess(access, purpose);
  if (!wording) return null;
  const openSettings = () => void openPermissionSettings("к камере");
  return (
    <View style={[styles.card, { backgroundColor: colors.glass, borderColor: colors.glassBorder }]}>
      <Text role="heading" style={[styles.title, { color: colors.text0 }]}>
        {wording.title}
      </Text>
      <Text style={[styles.body, { color: colors.text1 }]}>{wording.body}</Text>
      <PrimaryButton
        label={wording.action}
        onPress={cameraAction(access) === "request" ? onRequest : openSettings}
      />
      <Text style={[styles.fallback, { color: colors.text1 }]}>{wording.fallback}</Text>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { gap: 14, padding: 18, borderWidth: 1, borderRadius: radius.md },
  title: { fontFamily: fonts.displayMedium, fontSize: 17, lineHeight: 24 },
  body: { fontFamily: fonts.body, fontSize: 15, lineHeight: 22 },
  fallback: { fontFamily: fonts.body, fontSize: 13, lineHeight: 19 },
});
