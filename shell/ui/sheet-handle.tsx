import { useRef } from "react";
import { Animated, StyleSheet, View, type GestureResponderEvent } from "react-native";

import { useTheme } from "./use-theme";

const FAR_ENOUGH_DP = 64;
const RETURN_MS = 180;

type Props = {
  /** How far down the sheet hangs from its place. */
  pulled: Animated.Value;
  onPulledAway: () => void;
};

/** The bar at the top of a sheet, by which a finger pulls it down and away. */
export function SheetHandle({ pulled, onPulledAway }: Props) {
  const { colors } = useTheme();
  const grippedAt = useRef(0);
  const distance = ({ nativeEvent }: GestureResponderEvent) => nativeEvent.pageY - grippedAt.current;
  const goBack = () =>
    Animated.timing(pulled, { toValue: 0, duration: RETURN_MS, useNativeDriver: false }).start();
  return (
    <View
      hitSlop={12}
      onStartShouldSetResponder={() => true}
      onResponderGrant={({ nativeEvent }) => {
        grippedAt.current = nativeEvent.pageY;
      }}
      onResponderMove={(event) => pulled.setValue(Math.max(0, distance(event)))}
      onResponderRelease={(event) => (distance(event) > FAR_ENOUGH_DP ? onPulledAway() : goBack())}
      onResponderTerminate={goBack}
      style={styles.grip}
    >
      <View style={[styles.bar, { backgroundColor: colors.text2 }]} />
    </View>
  );
}

const styles = StyleSheet.create({
  grip: { alignItems: "center", paddingVertical: 8 },
  bar: { width: 36, height: 4, borderRadius: 2, opacity: 0.5 },
});
