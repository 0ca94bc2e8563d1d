import { StyleSheet, Text, View } from "react-native";

import { avatarLetterColor } from "./avatar-letter-color";
import type { StatusRingCounts } from "./ring-arcs";
import { StatusRing } from "./status-ring";
import { fonts } from "./theme";
import { useTheme } from "./use-theme";

import { CachedImage } from "@/platform/image";
import { initialOf } from "@/shell/text/initial";

type Props = {
  /** The person, conversation or community; it decides the letter's colour. */
  id: string;
  name?: string | null;
  uri?: string | null;
  size?: number;
  online?: boolean;
  ring?: StatusRingCounts | null;
  round?: boolean;
};

/** The picture of a person, conversation or community, or else the first letter of its name. */
export function ChatAvatar({ id, name, uri, size = 52, online = false, ring = null, round = false }: Props) {
  const { colors } = useTheme();
  const circle = round || (ring !== null && ring.total > 0);
  const shape = {
    width: size,
    height: size,
    borderRadius: circle ? size / 2 : Math.round(0.3 * size),
    backgroundColor: colors.bg2,
  };
  return (
    <View style={{ width: size, height: size }}>
      <StatusRing ring={ring} size={size} />
      {uri ? (
        <CachedImage uri={uri} contentFit="cover" transition={150} style={shape} />
      ) : (
        <View aria-hidden style={[styles.placeholder, shape]}>
          <Text
            allowFontScaling={false}
            style={[
              styles.letter,
              { fontSize: Math.round(0.34 * size), color: colors[avatarLetterColor(id)] },
            ]}
          >
            {initialOf(name)}
          </Text>
        </View>
      )}
      {online ? (
        <View
          aria-hidden
          style={[styles.online, { backgroundColor: colors.cyan, borderColor: colors.bg0 }]}
        />
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  placeholder: { alignItems: "center", justifyContent: "center" },
  letter: { fontFamily: fonts.displayBold },
  online: {
    position: "absolute",
    right: -1,
    bottom: -1,
    width: 14,
    height: 14,
    borderWidth: 2,
    borderRadius: 7,
  },
});
