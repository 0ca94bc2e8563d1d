/*
 * Draws a named icon by looking up its path and handing it to the shared line icon.
 */
import { LineIcon } from "@/shell/ui/line-icon";

const DRAWINGS = {
  attach: "M12 5v14M5 12h14",
  send: "M20.5 3.5 10 14M20.5 3.5 14 20.5l-4-6.5-6.5-4z",
  save: "M5 12.5l4.5 4.5L19 7.5",
  close: "M7 7l10 10M17 7 7 17",
  microphone: "M12 3.5a3 3 0 0 1 3 3v5a3 3 0 0 1-6 0v-5a3 3 0 0 1 3-3zM5.5 11.5a6.5 6.5 0 0 0 13 0M12 18v3",
  trash: "M4.5 7h15M9.5 7V4.5h5V7M6.5 7l.8 12.5h9.4L17.5 7M10.3 10.5v5.5M13.7 10.5v5.5",
  stop: "M8 8h8v8H8z",
  eye: "M2.5 12S6 5.5 12 5.5 21.5 12 21.5 12 18 18.5 12 18.5 2.5 12 2.5 12zM9 12a3 3 0 1 0 6 0a3 3 0 1 0-6 0",
};

/**
 * The names come from the keys above, so a new drawing is allowed here at once and a misspelt name
 * doesn't compile.
 */
type Props = { name: keyof typeof DRAWINGS; color: string; size?: number };

/** What stands on the buttons around messages and statuses. */
export function ChatIcon({ name, color, size = 22 }: Props) {
  // The drawings are strokes, except for the square of "stop", which is filled.
  return <LineIcon path={DRAWINGS[name]} color={color} size={size} filled={name === "stop"} />;
}
