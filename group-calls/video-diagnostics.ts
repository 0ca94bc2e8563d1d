import type { StatsEntry } from "@/platform/webrtc-types";

export type VideoFlow = { frames: number; size: string | null; codec: string | null };
export type VideoStats = { outbound: VideoFlow | null; inbound: VideoFlow | null };

/** How the picture fares between the member and one other. */
export type VideoDiagnostics = {
  initiator: boolean;
  connectionState: string;
  /** `current` is what both sides agreed on. */
  transceiver: { mid: string | null; direction: string | null; current: string | null } | null;
  sendingTrack: boolean;
  remoteTrack: boolean;
  stats: VideoStats;
};

export function videoStatsDigest(entries: readonly StatsEntry[]): VideoStats {
  const codecs = new Map<unknown, string>();
  for (const { type, id, mimeType } of entries) {
    if (type === "codec" && id && typeof mimeType === "string") {
      codecs.set(id, mimeType.replace(/^video\//i, ""));
    }
  }
  const flow = (type: string, ...counts: string[]): VideoFlow | null => {
    const entry = entries.find((each) => each.type === type && (each.kind ?? each.mediaType) === "video");
    if (!entry) return null;
    const { frameWidth, frameHeight, codecId } = entry;
    const frames = counts.map((name) => entry[name]).find((value) => typeof value === "number");
    return {
      frames: frames ?? 0,
      size: frameWidth && frameHeight ? `${frameWidth}x${frameHeight}` : null,
      codec: codecs.get(codecId) ?? null,
    };
  };
  return {
    outbound: flow("outbound-rtp", "framesEncoded", "framesSent"),
    inbound: flow("inbound-rtp", "framesDecoded", "framesReceived"),
  };
}

/** For whoever looks into a call without a picture: one paragraph for each other member. */
export function formatVideoDiagnostics(links: readonly VideoDiagnostics[]): string {
  if (links.length === 0) return "Соединений с собеседниками нет.";
  return links.map((link, index) => describeLink(link, index + 1).join("\n")).join("\n\n");
}

function describeLink(link: VideoDiagnostics, number: number): string[] {
  const { transceiver, stats } = link;
  const section = transceiver
    ? `mid ${transceiver.mid ?? "—"}, ${transceiver.direction ?? "—"} / ${transceiver.current ?? "—"}`
    : "не согласована";
  return [
    `Собеседник ${number} (${link.initiator ? "offer наш" : "offer его"}), связь ${link.connectionState}`,
    `  видеосекция: ${section}`,
    `  отдаём: ${link.sendingTrack ? "камера в отправителе" : "дорожки нет"}; ${describeFlow(stats.outbound)}`,
    `  принимаем: ${link.remoteTrack ? "дорожка пришла" : "дорожки нет"}; ${describeFlow(stats.inbound)}`,
  ];
}

function describeFlow(flow: VideoFlow | null): string {
  if (!flow) return "статистики нет";
  return [`кадров ${flow.frames}`, flow.size, flow.codec].filter((part) => part !== null).join(", ");
}
