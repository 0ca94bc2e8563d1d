import { useId } from "react";
import { Defs, LinearGradient, Stop, Svg } from "react-native-svg";

import { serviceArt } from "./service-art";

type Props = {
  /** What `serviceIconKind` gives; an unknown kind draws the default emblem. */
  kind: string;
  size?: number;
};

/** The emblem of a portal service, in colours of its own. Whoever holds it names it and hides it from readers. */
export function ServiceIcon({ kind, size = 28 }: Props) {
  const instance = useId().replace(/[^A-Za-z0-9]/g, "");
  const { gradients, draw } = serviceArt(kind);
  // Gradients are found by identifier across the whole page, so each icon on it has its own.
  const gradientId = (name: string) => `${kind}-${name}-${instance}`;
  return (
    <Svg width={size} height={size} viewBox="0 0 32 32" fill="none">
      <Defs>
        {Object.entries(gradients).map(([name, { from, to, colors, opacity = 1 }]) => (
          <LinearGradient
            key={name}
            id={gradientId(name)}
            gradientUnits="userSpaceOnUse"
            x1={from[0]}
            y1={from[1]}
            x2={to[0]}
            y2={to[1]}
          >
            <Stop offset={0} stopColor={colors[0]} stopOpacity={opacity} />
            <Stop offset={1} stopColor={colors[1]} stopOpacity={opacity} />
          </LinearGradient>
        ))}
      </Defs>
      {draw((name) => `url(#${gradientId(name)})`)}
    </Svg>
  );
}
