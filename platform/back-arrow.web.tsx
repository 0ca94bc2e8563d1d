import { HeaderBackButton } from "expo-router/react-navigation";
import { Image, StyleSheet } from "react-native";

import type { BackArrowProps } from "./back-arrow";

/** A file of its own would come late on a slow line, and offline never: a screen without its way back. */
const PICTURE = [
  "iVBORw0KGgoAAAANSUhEUgAAAGAAAABgCAQAAABIkb+zAAAAlklEQVR4Ae3a1REDMRDG4A3VmHbcUFLigf0exn/mkxuQjmEL",
  "AAAAAD5Eq5atP6+rZeuPhGz9kZCtPxKy9fs6Zuuf60CfPn369OnTp0+fPn369OnTfx36X1vh+nO6/pytL+D1BCexy+iNhFPt",
  "6/dIOEiQIEGCBAkSJEiQ8B0k+PwoQYKhP2OXAYOvRo+vD38bvwcAAACABXF8ILs1PQqpAAAAAElFTkSuQmCC",
];

const source = { uri: `data:image/png;base64,${PICTURE.join("")}` };

/** The router's own arrow speaks English. */
export function backArrow({ canGoBack, ...button }: BackArrowProps) {
  if (!canGoBack) return null;
  return (
    <HeaderBackButton
      {...button}
      accessibilityLabel="Назад"
      backImage={({ tintColor }) => (
        <Image source={source} resizeMode="contain" tintColor={tintColor} style={styles.picture} />
      )}
    />
  );
}

const styles = StyleSheet.create({ picture: { width: 24, height: 24, margin: 3 } });
