import { Button, neutralPalette, type ButtonPalette, type ButtonProps } from "./button";
import type { ThemeColors } from "./theme";
import { useTheme } from "./use-theme";

type Tone = "plain" | "filled" | "accent" | "destructive";

type Props = Omit<ButtonProps, "busy" | "disabled"> & {
  tone?: Tone;
  /** An action on the same subject runs, this button's or another's. */
  busy?: boolean;
  /** It is this button's action. */
  running?: boolean;
};

/** One of the actions on a person or a conversation, as it stands in a card or a row. */
export function ActionButton({ tone = "plain", busy = false, running = false, ...rest }: Props) {
  const { colors } = useTheme();
  return <Button {...rest} palette={paletteOf(tone, colors)} busy={busy} spins={running} disabled={busy} />;
}

function paletteOf(tone: Tone, colors: ThemeColors): ButtonPalette {
  switch (tone) {
    case "plain":
      return neutralPalette(colors);
    case "filled":
      return { text: colors.onMint, border: colors.mint, fill: colors.mint };
    case "accent":
      return { text: colors.onAccent, border: colors.magenta, fill: colors.magenta };
    case "destructive":
      return { ...neutralPalette(colors), text: colors.magenta };
  }
}
