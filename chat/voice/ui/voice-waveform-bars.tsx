import { useRef, useState } from "react";
import { StyleSheet, View, type GestureResponderEvent } from "react-native";
import Svg, { Path } from "react-native-svg";

import { playedBarCount, ratioFromTouch } from "../voice-progress";

import { hitTarget } from "@/shell/ui/theme";

/** How far a finger strays that means to stay where it is. */
const SLOP = 8;

/** Along the bars a finger looks for a place; up or down it is after the list. */
type Touch = { x: number; y: number; aim: "tap" | "drag" | "scroll" };

function aimOf({ x, y, aim }: Touch, pageX: number, pageY: number): Touch["aim"] {
  const [along, across] = [Math.abs(pageX - x), Math.abs(pageY - y)];
  if (aim !== "tap" || Math.max(along, across) <= SLOP) return aim;
  return along > across ? "drag" : "scroll";
}

type Props = {
  levels: readonly number[];
  /** From 0 to 1. */
  playedRatio?: number;
  colorPlayed?: string;
  colorRest: string;
  /** Called with the place, from 0 to 1, where the finger leaves the bars. */
  onSeek?: (ratio: number) => void;
  /** Called with each place on the way there. */
  onDrag?: (ratio: number) => void;
  height?: number;
};

/** One bar for each level, from 0 to 100. Two drawings in all: a room shows many of these. */
export function VoiceWaveformBars({
  levels,
  playedRatio = 0,
  colorPlayed,
  colorRest,
  onSeek,
  onDrag,
  height = 28,
}: Props) {
  const [width, setWidth] = useState(0);
  const played = colorPlayed ? playedBarCount(levels.length, playedRatio) : 0;
  const reach = onSeek ? Math.max(0, (hitTarget - height) / 2) : 0;
  const claim = () => onSeek !== undefined;
  const touch = useRef<Touch>({ x: 0, y: 0, aim: "tap" });
  const begin = ({ nativeEvent: { pageX, pageY } }: GestureResponderEvent) => {
    touch.current = { x: pageX, y: pageY, aim: "tap" };
  };
  const move = ({ nativeEvent: { pageX, pageY, locationX } }: GestureResponderEvent) => {
    touch.current.aim = aimOf(touch.current, pageX, pageY);
    if (touch.current.aim === "drag") onDrag?.(ratioFromTouch(locationX, width));
  };
  const end = ({ nativeEvent: { locationX } }: GestureResponderEvent) => {
    if (touch.current.aim !== "scroll") onSeek?.(ratioFromTouch(locationX, width));
  };
  return (
    <View
      aria-hidden
      onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
      onStartShouldSetResponder={claim}
      onMoveShouldSetResponder={claim}
      onResponderGrant={begin}
      onResponderMove={move}
      onResponderRelease={end}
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
