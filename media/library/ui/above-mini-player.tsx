import type { PropsWithChildren } from "react";
import { StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { MiniPlayer, useMiniPlayerShown } from "../../ui/mini-player";

import { ScreenBody } from "@/shell/ui/screen-body";
import { useTheme } from "@/shell/ui/use-theme";

/** A list with the mini player at its foot. */
export function AboveMiniPlayer({ children }: PropsWithChildren) {
  const { colors } = useTheme();
  const { bottom } = useSafeAreaInsets();
  const shown = useMiniPlayerShown();
  return (
    <ScreenBody>
      <View style={styles.fill}>{children}</View>
      <View style={shown && { paddingBottom: bottom, backgroundColor: colors.bg1 }}>
        <MiniPlayer />
      </View>
    </ScreenBody>
  );
}

/** The room that such a list leaves at its end: the system's own bar lies over whatever comes last. */
export function useListEnd(): number {
  const { bottom } = useSafeAreaInsets();
  return 16 + (useMiniPlayerShown() ? 0 : bottom);
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
