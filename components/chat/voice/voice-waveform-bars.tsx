import { useState } from "react";
import { StyleSheet, View, type GestureResponderEvent } from "react-native";
import Svg, { Path } from "react-native-svg";

import { playedBarCount, ratioFromTouch } from "@/chat/voice/voice-progress";
import { hitTarget } from "@/shell/ui/theme";

type Props = {
  levels: readonly number[];
  /** From 0 to 1. */
  playedRatio?: number;
  colorPlayed?: string;
  colorRest: string;
  /** Called with the touched place, from 0 to 1, for as long as the finger moves. */
  onSeek?: (ratio: number) => void;
  height?: number;
};

/** One bar for each level, from 0 to 100. Two drawings in all: a room shows many of these. */
export function VoiceWaveformBars({
  levels,
  playedRatio = 0,
  colorPlayed,
  colorRest,
  onSeek,
  height = 28,
}: Props) {
  const [width, setWidth] = useState(0);
  const played = colorPlayed ? playedBarCount(levels.length, playedRatio) : 0;
  const reach = onSeek ? Math.max(0, (hitTarget - height) / 2) : 0;
  const seek = ({ nativeEvent }: GestureResponderEvent) =>
    onSeek?.(ratioFromTouch(nativeEvent.locationX, width));
  const claim = () => onSeek !== undefined;
  return (
    <View
      aria-hidden
      onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
      onStartShouldSetResponder={claim}
      onMoveShouldSetResponder={claim}
      onResponderGrant={seek}
      onResponderMove={seek}
      style={{ paddingVertical: reach, marginVertical: -reach }}
    >
      <View style={styles.bars}>
        <Svg
          width="100%"
          height={height}
          viewBox={`0 0 ${levels.length} ${height}`}
          preserveAspectRatio="none"
        >
          <Bars levels={levels} from={0} to={played} height={height} color={colorPlayed ?? colorRest} />
          <Bars levels={levels} from={played} to={levels.length} height={height} color={colorRest} />
        </Svg>
      </View>
    </View>
  );
}

type BarsProps = { levels: readonly number[]; from: number; to: number; height: number; color: string };

function Bars({ levels, from, to, height, color }: BarsProps) {
  const barWidth = Math.min(4, Math.max(2.5, 100 / levels.length));
  const drawing = levels.slice(from, to).map((level, index) => {
    const barHeight = (Math.min(100, Math.max(12, level)) / 100) * height;
    // The round ends belong to the bar.
    const reach = Math.max(0, barHeight - barWidth) / 2;
    return `M${from + index + 0.5} ${height / 2 - reach}v${2 * reach || 0.01}`;
  });
  return (
    <Path
      d={drawing.join("")}
      stroke={color}
      strokeWidth={barWidth}
      strokeLinecap="round"
      vectorEffect="non-scaling-stroke"
      fill="none"
    />
  );
}

const styles = StyleSheet.create({ bars: { pointerEvents: "none" } });
