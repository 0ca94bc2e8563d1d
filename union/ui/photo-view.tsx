import { StyleSheet, Text, View } from "react-native";

import { CachedImage } from "@/platform/image";
import { initialOf } from "@/shell/text/initial";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

type Props = {
  uri: string | null | undefined;
  /** Its first letter stands in for a missing picture. */
  name: string;
  initialSize?: number;
  /** Without one, whoever holds the photo speaks for it. */
  accessibilityLabel?: string;
};

/** A photo that fills whatever holds it. */
export function UnionPhoto({ uri, name, initialSize = 64, accessibilityLabel }: Props) {
  const { colors } = useTheme();
  const fill = [StyleSheet.absoluteFill, { backgroundColor: colors.bg2 }];
  if (uri) {
    return (
      <CachedImage
        uri={uri}
        contentFit="cover"
        // Faces are in the upper part of upright photos; a wide frame would cut the head off.
        contentPosition={{ top: "20%", left: "50%" }}
        accessible={Boolean(accessibilityLabel)}
        accessibilityLabel={accessibilityLabel}
        style={fill}
      />
    );
  }
  return (
    <View
      {...(accessibilityLabel
        ? { accessible: true, role: "img", "aria-label": accessibilityLabel }
        : { "aria-hidden": true })}
      style={[fill, styles.middle]}
    >
      <Text
        allowFontScaling={false}
        style={[
          styles.initial,
          { color: colors.text0, fontSize: initialSize, lineHeight: initialSize * 1.3 },
        ]}
      >
        {initialOf(name)}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  middle: { alignItems: "center", justifyContent: "center" },
  initial: { fontFamily: fonts.displayBold },
});
