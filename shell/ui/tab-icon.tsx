import { LineIcon } from "./line-icon";

const DRAWINGS = new Map([
  ["chats", "M7.6 18.8 3.2 20.8 5.2 16.6A8.5 8.5 0 1 1 7.6 18.8Z"],
  [
    "calls",
    "M6.3 3.5H9.2L11 8 8.8 9.6A12 12 0 0 0 14.4 15.2L16 13 20.5 14.8V17.7A2.2 2.2 0 0 1 18.1 19.9C10.8 19.3 4.7 13.2 4.1 5.9A2.2 2.2 0 0 1 6.3 3.5Z",
  ],
  ["services", [4, 13.5].flatMap((x) => [4, 13.5].map((y) => roundedSquare(x, y))).join("")],
  [
    "people",
    "M9 4.5A3.5 3.5 0 1 1 9 11.5 3.5 3.5 0 1 1 9 4.5ZM2.5 20C2.5 16.7 5.3 14.5 9 14.5S15.5 16.7 15.5 20M15.5 4.9A3.5 3.5 0 0 1 15.5 11.1M18 14.9C20.2 15.7 21.5 17.5 21.5 20",
  ],
  ["communities", "M2.5 20.5H21.5M3 11.5 12 4 21 11.5M5.5 9.5V20.5M18.5 9.5V20.5M9.8 20.5V14.5H14.2V20.5"],
]);

function roundedSquare(x: number, y: number): string {
  return `M${x + 1.5} ${y}h3.5a1.5 1.5 0 0 1 1.5 1.5v3.5a1.5 1.5 0 0 1-1.5 1.5h-3.5a1.5 1.5 0 0 1-1.5-1.5v-3.5a1.5 1.5 0 0 1 1.5-1.5z`;
}

type Props = { name: string; color: string; size?: number };

/** The icon of a main tab. A name without a drawing leaves its room empty. */
export function TabIcon({ name, color, size }: Props) {
  return <LineIcon path={DRAWINGS.get(name) ?? ""} color={color} size={size} />;
}
