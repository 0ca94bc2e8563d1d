import Svg, { Rect } from "react-native-svg";

import { LineIcon } from "@/shell/ui/line-icon";

type IconProps = { color: string; size?: number };

export function HeartIcon({ size = 30, color }: IconProps) {
  return (
    <LineIcon
      size={size}
      color={color}
      filled
      strokeWidth={0}
      path="M12 20.8C6.6 17.2 2.7 13.7 2.7 9.5 2.7 6.6 4.9 4.4 7.6 4.4c1.8 0 3.4.9 4.4 2.5 1-1.6 2.6-2.5 4.4-2.5 2.7 0 4.9 2.2 4.9 5.1 0 4.2-3.9 7.7-9.3 11.3z"
    />
  );
}

/** The inner tongue is cut out of the flame and drawn in it anew. */
export function FlameIcon({ size = 28, color }: IconProps) {
  return (
    <LineIcon
      size={size}
      color={color}
      filled
      strokeWidth={0}
      path="M12.6 1.8c.7 3.2 2 4.8 3.8 6.7 1.9 2 3.1 4 3.1 6.6 0 3.9-2.6 6.6-5.6 7.3 1.5-1 2.4-2.6 2.4-4.3 0-2.8-2-4.5-4.3-7.4-2.3 2.9-4.3 4.6-4.3 7.4 0 1.7.9 3.3 2.4 4.3-3-.7-5.6-3.4-5.6-7.3 0-2.4 1-4.4 2.6-6.3.3 1.2.9 2.1 1.9 2.7C8.7 7.5 9.9 4.2 12.6 1.8zM12 14c1.3 1.7 2.4 2.7 2.4 4.3 0 1.6-1 2.9-2.4 2.9s-2.4-1.3-2.4-2.9c0-1.6 1.1-2.6 2.4-4.3z"
    />
  );
}

export function BoltIcon({ size = 20, color }: IconProps) {
  return (
    <LineIcon
      size={size}
      color={color}
      filled
      strokeWidth={0}
      path="M13.5 2L4.5 13.5H11L9.5 22L19.5 9.5H13z"
    />
  );
}

export function CloseIcon({ size = 22, color }: IconProps) {
  return <LineIcon size={size} color={color} strokeWidth={2.5} path="M6 6l12 12M18 6L6 18" />;
}

export function UndoIcon({ size = 22, color }: IconProps) {
  return (
    <LineIcon size={size} color={color} strokeWidth={2.2} path="M18.5 19a8 8 0 0 0-13-9.5M5 4.5v5.5h5.5" />
  );
}

const CHEVRONS = {
  up: "M6 15l6-6 6 6",
  down: "M6 9l6 6 6-6",
  left: "M15 6l-6 6 6 6",
  right: "M9 6l6 6-6 6",
} as const;

export function ChevronIcon({
  size = 22,
  color,
  direction,
}: IconProps & { direction: keyof typeof CHEVRONS }) {
  return <LineIcon size={size} color={color} strokeWidth={2.5} path={CHEVRONS[direction]} />;
}

export function StarIcon({ size = 20, color, filled = false }: IconProps & { filled?: boolean }) {
  return (
    <LineIcon
      size={size}
      color={color}
      filled={filled}
      path="M12 3l2.75 5.6 6.15.9-4.45 4.35 1.05 6.15L12 17.1 6.5 20l1.05-6.15L3.1 9.5l6.15-.9z"
    />
  );
}

export function ArchiveIcon({ size = 20, color }: IconProps) {
  return (
    <LineIcon size={size} color={color} path="M12 3l8 4.5v9L12 21l-8-4.5v-9zM4 7.5l8 4.5 8-4.5M12 12v9" />
  );
}

export function CheckIcon({ size = 12, color }: IconProps) {
  return <LineIcon size={size} color={color} strokeWidth={2.5} path="M5 12.5l4.5 4.5L19 7.5" />;
}

export function HomeIcon({ size = 12, color }: IconProps) {
  return <LineIcon size={size} color={color} path="M3 11.5L12 4l9 7.5M5.5 10v10h13V10" />;
}

export function RulerIcon({ size = 12, color }: IconProps) {
  return (
    <LineIcon
      size={size}
      color={color}
      path="M16.5 3L21 7.5 7.5 21 3 16.5zM13.5 6l2 2M10.3 9.2l2 2M7.1 12.4l2 2"
    />
  );
}

export function LotusIcon({ size = 12, color }: IconProps) {
  return (
    <LineIcon
      size={size}
      color={color}
      path="M12 4c3 3.2 4.2 6.2 4.2 9 0 3-1.6 5.2-4.2 6.5-2.6-1.3-4.2-3.5-4.2-6.5 0-2.8 1.2-5.8 4.2-9zM5.5 11.5C4.6 11 3.6 10.7 2.5 10.6c.2 5.4 3.7 8.7 9.5 8.9M18.5 11.5c.9-.5 1.9-.8 3-.9-.2 5.4-3.7 8.7-9.5 8.9"
    />
  );
}

export function DeckIcon({ size = 20, color }: IconProps) {
  return (
    <LineIcon
      size={size}
      color={color}
      path="M9 4h6a2 2 0 0 1 2 2v12a2 2 0 0 1-2 2H9a2 2 0 0 1-2-2V6a2 2 0 0 1 2-2zM3.5 7v10M20.5 7v10"
    />
  );
}

/** As many small squares as the grid will have in a row. */
export function GridIcon({ size = 20, color, cells }: IconProps & { cells: 2 | 3 }) {
  const [side, step] = cells === 2 ? [7.5, 10.5] : [4.5, 6.75];
  return (
    <Svg width={size} height={size} viewBox="0 0 24 24" aria-hidden>
      {Array.from({ length: cells * cells }, (_, index) => (
        <Rect
          key={index}
          x={3 + (index % cells) * step}
          y={3 + Math.floor(index / cells) * step}
          width={side}
          height={side}
          rx={1.2}
          fill="none"
          stroke={color}
          strokeWidth={1.8}
        />
      ))}
    </Svg>
  );
}
