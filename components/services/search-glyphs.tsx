import { View } from "react-native";
import { Circle, Path, Svg } from "react-native-svg";

/** The magnifier of the search fields. */
export function SearchGlyph({ color, size = 18 }: { color: string; size?: number }) {
  return (
    <View aria-hidden>
      <Svg
        width={size}
        height={size}
        viewBox="0 0 24 24"
        fill="none"
        stroke={color}
        strokeWidth={2}
        strokeLinecap="round"
      >
        <Circle cx={11} cy={11} r={8} />
        <Path d="M16.7 16.7L21 21" />
      </Svg>
    </View>
  );
}

/** The cross that clears a search field. */
export function ClearGlyph({ color }: { color: string }) {
  return (
    <View aria-hidden>
      <Svg
        width={16}
        height={16}
        viewBox="0 0 24 24"
        fill="none"
        stroke={color}
        strokeWidth={2}
        strokeLinecap="round"
      >
        <Path d="M6 6l12 12M18 6L6 18" />
      </Svg>
    </View>
  );
}
