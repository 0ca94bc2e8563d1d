import type {
  CameraFacing,
  DegradationPreference,
  SenderParameters,
  StatsEntry,
  StatsReport,
  VideoEncoding,
} from "@/platform/webrtc-types";

export const DEGRADATION_PREFERENCE: DegradationPreference = "balanced";

const GOOD_NETWORK: VideoEncoding = { maxBitrate: 1_200_000, maxFramerate: 30, scaleResolutionDownBy: 1 };
const ANY_NETWORK: VideoEncoding = { maxBitrate: 600_000, maxFramerate: 24, scaleResolutionDownBy: 2 };

/** What the picture may cost; null before the phone has reported its network. */
export function videoEncodingFor(transport: string | null): VideoEncoding {
  return transport === "wifi" || transport === "ethernet" ? GOOD_NETWORK : ANY_NETWORK;
}

/** The sender's parameters with that encoding; null when there is nothing to change. */
export function withVideoEncoding<Parameters extends SenderParameters>(
  parameters: Parameters,
  encoding: VideoEncoding,
  degradationPreference: DegradationPreference = DEGRADATION_PREFERENCE,
): Parameters | null {
  // Some browsers leave the list out before a connection is agreed on.
  const encodings: Partial<VideoEncoding>[] | undefined = parameters.encodings;
  if (!Array.isArray(encodings) || encodings.length === 0) return null;
  const { maxBitrate, maxFramerate, scaleResolutionDownBy } = encoding;
  const fits = encodings.every(
    (each) =>
      each.maxBitrate === maxBitrate &&
      each.maxFramerate === maxFramerate &&
      each.scaleResolutionDownBy === scaleResolutionDownBy,
  );
  if (fits && parameters.degradationPreference === degradationPreference) return null;
  return {
    ...parameters,
    degradationPreference,
    encodings: encodings.map((each) => ({ ...each, maxBitrate, maxFramerate, scaleResolutionDownBy })),
  };
}

const NO_ACCESS = "Нет доступа к микрофону или камере";
const PERMISSION_TEXTS = {
  android: `${NO_ACCESS} — разрешите его в настройках телефона`,
  web: `${NO_ACCESS} — разрешите его в браузере и обновите страницу`,
};

/** What to tell a member whose microphone, camera or connection failed. */
export function describeMediaError(error: unknown, platform: keyof typeof PERMISSION_TEXTS): string {
  const name = typeof error === "object" && error !== null && "name" in error ? error.name : undefined;
  if (name === "NotAllowedError" || name === "SecurityError") return PERMISSION_TEXTS[platform];
  if (name === "NotFoundError") return "Микрофон или камера не найдены";
  if (name === "NotReadableError") return "Микрофон или камера заняты другим приложением";
  return (error instanceof Error && error.message) || "Не удалось начать звонок";
}

export function isPermissionDeniedMessage(text: unknown): boolean {
  return typeof text === "string" && text.startsWith(NO_ACCESS);
}

export function nextCameraFacing(facing: CameraFacing): CameraFacing {
  return facing === "user" ? "environment" : "user";
}

/** People know their own face from the mirror only. */
export function shouldMirrorVideo({
  surface,
  facing,
}: {
  surface: "remote" | "local-preview";
  facing?: CameraFacing;
}): boolean {
  return surface === "local-preview" && facing !== "environment";
}

/** Whether sound and picture go through a relay server; null while the statistics don't tell. */
export function relayedFromStats(report: StatsReport): boolean | null {
  const find = (id: unknown) => (typeof id === "string" && id ? report.get(id) : undefined);
  let pair: StatsEntry | undefined;
  for (const entry of report.values()) {
    if (entry.type === "transport") pair = find(entry.selectedCandidatePairId) ?? pair;
    if (entry.type === "candidate-pair" && entry.state === "succeeded" && entry.selected === true) {
      pair ??= entry;
    }
  }
  const ends = [find(pair?.localCandidateId), find(pair?.remoteCandidateId)].filter(
    (end) => end !== undefined,
  );
  return ends.length === 0 ? null : ends.some((end) => end.candidateType === "relay");
}
