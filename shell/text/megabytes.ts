import { MIB } from "@/contracts/sizes";

/** 52,4 МБ, never broken in two. */
export function formatMegabytes(bytes: number): string {
  // Rounded here, because toFixed takes some halves down.
  const tenths = Math.round((bytes / MIB) * 10) / 10;
  return `${tenths.toFixed(1).replace(".", ",")}\u00a0МБ`;
}
