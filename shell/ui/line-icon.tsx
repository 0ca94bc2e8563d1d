import Svg, { Path } from "react-native-svg";

export type LineIconProps = {
  /** Drawn on a square of 24 by 24, whatever the size. */
  path: string;
  color: string;
  size?: number;
  strokeWidth?: number;
  filled?: boolean;
};

/** A drawing in one colour. Whoever holds it says what it means. */
export function LineIcon({ path, color, size = 24, strokeWidth = 2, filled = false }: LineIconProps) {
  return (
    <Svg width={size} height={size} viewBox="0 0 24 24" aria-hidden>
      <Path
        d={path}
        fill={filled ? color : "none"}
        stroke={color}
        strokeWidth={strokeWidth}
        strokeLinecap="round"
        strokeLinejoin="round"
      />
    </Svg>
  );
}
