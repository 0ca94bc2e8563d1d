/*
 * Draws a section tool's icon at a fixed size of 28 by looking up its path; the caller picks the
 * colour.
 */
import type { WellnessToolIcon } from "../wellness-tools";

import { LineIcon } from "@/shell/ui/line-icon";

/**
 * Record requires a path for each icon kind, so a kind added to the type without one fails type
 * checking.
 */
const PATHS: Record<WellnessToolIcon, string> = {
  scan: "M3 8V6a3 3 0 0 1 3-3h2M16 3h2a3 3 0 0 1 3 3v2M21 16v2a3 3 0 0 1-3 3h-2M8 21H6a3 3 0 0 1-3-3v-2M8 8v8M12 8v8M16 8v8",
  eye: "M2 12C4.5 7.5 8 5.2 12 5.2S19.5 7.5 22 12C19.5 16.5 16 18.8 12 18.8S4.5 16.5 2 12ZM15.2 12A3.2 3.2 0 1 1 8.8 12A3.2 3.2 0 1 1 15.2 12Z",
  history: "M4.5 7.5A9 9 0 1 1 3 12.5M4 3V7.8H8.8M12 7.5V12L15.2 14",
};

export function ToolIcon({ kind, color }: { kind: WellnessToolIcon; color: string }) {
  return <LineIcon path={PATHS[kind]} color={color} size={28} />;
}
