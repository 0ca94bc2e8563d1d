/*
 * Draws the player's glyphs as vector paths coloured by the caller. Single-path shapes go through
 * the shared line icon, while the skip glyph builds its own Svg.
 */
import Svg, { Path } from "react-native-svg";

import { LineIcon } from "@/shell/ui/line-icon";

type GlyphProps = { color: string; size?: number };

/**
 * The two are mirror images on a 24-unit grid: x becomes 24 - x, as in 20 and 4, and the arc's
 * sweep flag flips.
 */
const CIRCLING = {
  forward: "M20 12a8 8 0 1 1-2.343-5.657M18.4 2.6v4.5h-4.5",
  backward: "M4 12a8 8 0 1 0 2.343-5.657M5.6 2.6v4.5h4.5",
};

export function PlayGlyph(props: GlyphProps) {
  return <LineIcon {...props} filled path="M8 5.8v12.4L18 12z" />;
}

export function PauseGlyph(props: GlyphProps) {
  return <LineIcon {...props} filled path="M7 6h2v12H7zM15 6h2v12h-2z" />;
}

/** Ten seconds on or back. */
export function SkipGlyph({ color, size = 28, forward }: GlyphProps & { forward: boolean }) {
  // The ring and the digits have different stroke widths, hence two paths. Only the ring is
  // mirrored; the digits must stay readable.
  return (
    <Svg
      width={size}
      height={size}
      viewBox="0 0 24 24"
      aria-hidden
      fill="none"
      stroke={color}
      strokeLinecap="round"
      strokeLinejoin="round"
    >
      <Path strokeWidth={2} d={forward ? CIRCLING.forward : CIRCLING.backward} />
      <Path strokeWidth={1.6} d="M9.5 10v5M12.5 10h2v5h-2z" />
    </Svg>
  );
}

export function CloseGlyph({ size = 20, color }: GlyphProps) {
  return <LineIcon size={size} color={color} path="M6 6l12 12M18 6L6 18" />;
}

export function ChevronDownGlyph(props: GlyphProps) {
  return <LineIcon {...props} path="M6 9l6 6 6-6" />;
}

export function NoteGlyph(props: GlyphProps) {
  // Each note head is two half arcs, because an SVG arc that ends where it starts draws nothing.
  return (
    <LineIcon
      {...props}
      path="M9 18V5l12-2v13M3 18a3 3 0 1 0 6 0a3 3 0 1 0-6 0M15 16a3 3 0 1 0 6 0a3 3 0 1 0-6 0"
    />
  );
}
