import type { IceServer } from "../call-records";

export type IceServerLogEntry = {
  scheme: string;
  transport: string | null;
  hasUsername: boolean;
  hasCredential: boolean;
};

const needsSignIn = (url: string) => url.startsWith("turn:") || url.startsWith("turns:");

/** One entry for each address, as every WebRTC library takes them. */
export function normalizeIceServers(servers: readonly IceServer[]): IceServer[] {
  const byUrl = new Map<string, IceServer>();
  for (const { urls, username, credential } of servers) {
    for (const url of urls) {
      if (byUrl.has(url)) continue;
      byUrl.set(url, {
        urls: [url],
        ...(needsSignIn(url) && username && { username }),
        ...(needsSignIn(url) && credential && { credential }),
      });
    }
  }
  return [...byUrl.values()];
}

/** All that a log may tell of a server: neither its address nor its secrets. */
export function describeIceServerForLog({ urls, username, credential }: IceServer): IceServerLogEntry {
  const url = urls[0] ?? "";
  return {
    scheme: /^([a-z]+):/.exec(url)?.[1] ?? "unknown",
    transport: /transport=([a-z]+)/i.exec(url)?.[1]?.toLowerCase() ?? null,
    hasUsername: Boolean(username),
    hasCredential: Boolean(credential),
  };
}

const CANDIDATE_TYPES = ["host", "srflx", "prflx", "relay"] as const;
const PROTOCOLS = ["udp", "tcp"] as const;

export type ParsedCandidate = {
  type: (typeof CANDIDATE_TYPES)[number];
  protocol: (typeof PROTOCOLS)[number];
};

/** How a candidate line says that a device can be reached; null for any other text. */
export function parseCandidate(line: string): ParsedCandidate | null {
  const tokens = line.replace(/^a=/, "").trim().split(/\s+/);
  if (!tokens[0]?.startsWith("candidate:") || tokens.length < 8) return null;
  const protocol = PROTOCOLS.find((known) => known === tokens[2]?.toLowerCase());
  const typ = tokens.indexOf("typ");
  const type = typ < 0 ? undefined : CANDIDATE_TYPES.find((known) => known === tokens[typ + 1]);
  return protocol && type ? { type, protocol } : null;
}
