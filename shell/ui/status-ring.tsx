import { StyleSheet, View } from "react-native";
import Svg, { Path } from "react-native-svg";

import { RING_GAP, RING_STROKE, ringArcs, ringOuterSize, type StatusRingCounts } from "./ring-arcs";
import { useTheme } from "./use-theme";

type Props = { ring: StatusRingCounts | null | undefined; size: number };

/** The ring around an avatar of the given size: a segment a status, those not seen yet in colour. */
export function StatusRing({ ring, size }: Props) {
  const { colors } = useTheme();
  if (!ring || !(ring.total > 0)) return null;
  const outer = ringOuterSize(size);
  return (
    <View aria-hidden style={[styles.canvas, { width: outer, height: outer }]}>
      <Svg width={outer} height={outer}>
        {ringArcs(ring.total, ring.unseen, outer, RING_STROKE).map(({ path, unseen }) => (
          <Path
            key={path}
            d={path}
            fill="none"
            stroke={unseen ? colors.cyan : colors.text2}
            strokeWidth={RING_STROKE}
            strokeLinecap="round"
          />
        ))}
      </Svg>
    </View>
  );
}

const styles = StyleSheet.create({
  canvas: {
    position: "absolute",
    left: -(RING_GAP + RING_STROKE),
    top: -(RING_GAP + RING_STROKE),
    pointerEvents: "none",
  },
});
