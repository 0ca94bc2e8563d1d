import { buildConfig } from "@/platform/build-config";
import { formatDayInDigits, formatTime } from "@/shell/text/calendar";
import { nullableString } from "@/shell/variant/build-keys";

export type BuildStamp = { builtAt: string | null; commit: string | null };

const DAY_MS = 86_400_000;

export function buildStamp(): BuildStamp {
  const { build } = buildConfig();
  const stored: { builtAt?: unknown; commit?: unknown } =
    typeof build === "object" && build ? { ...build } : {};
  return { builtAt: nullableString(stored.builtAt), commit: nullableString(stored.commit) };
}

/** When and from what the app was built; empty when that isn't known or lies in the future. */
export function buildStampLabel({ builtAt, commit }: BuildStamp, now = Date.now()): string {
  if (!builtAt) return "";
  const built = new Date(builtAt);
  const time = built.getTime();
  // A phone's clock may run behind, hence the spare day.
  if (Number.isNaN(time) || time > now + DAY_MS) return "";
  const label = `сборка ${formatDayInDigits(built)} ${formatTime(built)}`;
  return commit ? `${label} · ${commit}` : label;
}
