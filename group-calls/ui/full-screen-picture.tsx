import { Modal, StyleSheet, Text, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { CallIcon } from "@/calls/ui/call-icon";
import { useReducedMotion } from "@/platform/motion";
import { VideoView } from "@/platform/video-view";
import type { CallMediaStream } from "@/platform/webrtc-types";
import { confirmTap } from "@/shell/ui/haptics";
import { useClosedWithOthers } from "@/shell/ui/open-overlays";
import { fonts, hitTarget } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";
import { useTheme } from "@/shell/ui/use-theme";

type Props = {
  visible: boolean;
  stream: CallMediaStream | null;
  /** Of whoever shows it. */
  name: string;
  onClose: () => void;
};

/** A shared screen as large as the phone allows, to read what stands there. */
export function FullScreenPicture({ visible, stream, name, onClose }: Props) {
  const { colors } = useTheme();
  const { top, right } = useSafeAreaInsets();
  const reducedMotion = useReducedMotion();
  const label = `Экран, который показывает ${name}`;
  useClosedWithOthers(visible, onClose);
  return (
    <Modal
      statusBarTranslucent
      navigationBarTranslucent
      supportedOrientations={["portrait", "landscape"]}
      animationType={reducedMotion ? "none" : "fade"}
      visible={visible}
      onRequestClose={onClose}
      aria-label={label}
    >
      <View style={[styles.screen, { backgroundColor: colors.bg0 }]}>
        {stream ? (
          // The phone's screen reader passes over the name of the window itself.
          <View accessible role="img" aria-label={label} style={StyleSheet.absoluteFill}>
            <VideoView stream={stream} fit="contain" style={StyleSheet.absoluteFill} />
          </View>
        ) : null}
        <Touchable
          aria-label="Свернуть экран"
          onPress={() => {
            confirmTap();
            onClose();
          }}
          style={[
            styles.close,
            {
              top: top + 12,
              right: right + 12,
              backgroundColor: colors.bg1,
              borderColor: colors.glassBorder,
            },
          ]}
        >
          <CallIcon name="collapse" size={20} color={colors.text0} />
          <Text style={[styles.label, { color: colors.text0 }]}>Свернуть</Text>
        </Touchable>
      </View>
    </Modal>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  close: {
    position: "absolute",
    minHeight: hitTarget,
    flexDirection: "row",
    alignItems: "center",
    gap: 8,
    paddingHorizontal: 16,
    borderWidth: 1,
    borderRadius: hitTarget / 2,
    overflow: "hidden",
  },
  label: { fontFamily: fonts.bodySemiBold, fontSize: 15, lineHeight: 21 },
});
