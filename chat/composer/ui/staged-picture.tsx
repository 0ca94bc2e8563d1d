import { ActivityIndicator, StyleSheet, View } from "react-native";

import { attachmentLabel } from "../../chat-formatting";
import { ChatIcon } from "../../ui/chat-icon";

import { CachedImage } from "@/platform/image";
import { hitTarget, radius } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";
import { useTheme } from "@/shell/ui/use-theme";

type Props = {
  uri: string;
  faded?: boolean;
  /** Without it the picture is on its way. */
  onRemove?: () => void;
};

/** A chosen picture, small: five of them fit beside each other. */
export function StagedPicture({ uri, faded = false, onRemove }: Props) {
  const { colors } = useTheme();
  return (
    <View style={[styles.frame, { backgroundColor: colors.bg2 }, faded && styles.faded]}>
      <CachedImage
        uri={uri}
        accessibilityLabel={attachmentLabel("image")}
        contentFit="cover"
        style={styles.picture}
      />
      {onRemove ? (
        <Touchable aria-label="Убрать вложение" onPress={onRemove} borderless style={styles.remove}>
          <View style={[styles.cross, { backgroundColor: colors.bg0 }]}>
            <ChatIcon name="close" color={colors.text0} size={16} />
          </View>
        </Touchable>
      ) : (
        <View
          role="progressbar"
          aria-label="Загрузка…"
          style={[styles.cover, { backgroundColor: colors.scrim }]}
        >
          <ActivityIndicator size="small" color={colors.mint} />
        </View>
      )}
    </View>
  );
}

const SIZE = 60;

const styles = StyleSheet.create({
  frame: { width: SIZE, height: SIZE, borderRadius: radius.sm, overflow: "hidden" },
  faded: { opacity: 0.6 },
  picture: { width: SIZE, height: SIZE },
  remove: {
    position: "absolute",
    top: 0,
    end: 0,
    width: hitTarget,
    height: hitTarget,
    alignItems: "flex-end",
    padding: 4,
  },
  cross: { width: 20, height: 20, borderRadius: 10, alignItems: "center", justifyContent: "center" },
  cover: { position: "absolute", inset: 0, alignItems: "center", justifyContent: "center" },
});
