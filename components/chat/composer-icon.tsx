import Svg, { Path } from "react-native-svg";

const DRAWINGS = {
  attach: "M12 5v14M5 12h14",
  send: "M20.5 3.5 10 14M20.5 3.5 14 20.5l-4-6.5-6.5-4z",
  save: "M5 12.5l4.5 4.5L19 7.5",
  close: "M7 7l10 10M17 7 7 17",
};

type Props = { name: keyof typeof DRAWINGS; color: string };

export function ComposerIcon({ name, color }: Props) {
  return (
    <Svg width={22} height={22} viewBox="0 0 24 24" aria-hidden>
      <Path
        d={DRAWINGS[name]}
        fill="none"
        stroke={color}
        strokeWidth={2}
        strokeLinecap="round"
        strokeLinejoin="round"
      />
    </Svg>
  );
}
