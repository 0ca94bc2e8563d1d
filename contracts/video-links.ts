/*
 * Turns a pasted link into a provider and a video id, and those into the address of the provider's
 * player. The host picks one of two readers for the id, and one shared pattern then checks what
 * they return. The player's address is built from constants and that checked id alone, so nothing
 * else of the pasted link gets into it. Failure at any step gives null.
 */
import { parseUrl } from "./parse-url";

export type VideoProvider = "youtube" | "rutube";

export interface VideoSource {
  provider: VideoProvider;
  id: string;
}

const YOUTUBE_HOST = "youtube.com";
const YOUTUBE_MOBILE_HOST = "m.youtube.com";
const YOUTUBE_SHORT_HOST = "youtu.be";
const RUTUBE_HOST = "rutube.ru";

/** The video behind a link as people paste it; null for any other link. */
export function videoSource(link: string): VideoSource | null {
  const url = parseUrl(link);
  if (!url) return null;
  const host = url.hostname.toLowerCase().replace(/^www\./, "");
  const id = host === RUTUBE_HOST ? rutubeId(url) : youtubeId(host, url);
  // This also refuses foreign hosts, for which `youtubeId` gives null. The characters allowed here
  // need no escaping in the player's address.
  if (!id || !/^[\w-]{6,40}$/.test(id)) return null;
  // Any host other than Rutube's has passed the host checks in `youtubeId` by now, so the other
  // case can only be YouTube.
  return { provider: host === RUTUBE_HOST ? "rutube" : "youtube", id };
}

function pathSegments(url: URL): string[] {
  return url.pathname.split("/").filter(Boolean);
}

function youtubeId(host: string, url: URL): string | null | undefined {
  const [first, second] = pathSegments(url);
  if (host === YOUTUBE_SHORT_HOST) return first;
  if (host !== YOUTUBE_HOST && host !== YOUTUBE_MOBILE_HOST) return null;
  if (url.pathname === "/watch") return url.searchParams.get("v");
  return first === "shorts" || first === "embed" || first === "live" ? second : null;
}

function rutubeId(url: URL): string | null | undefined {
  const [first, second, third] = pathSegments(url);
  if (first === "video" || first === "shorts") return second;
  return first === "play" && second === "embed" ? third : null;
}

export function videoEmbedUrl(link: string): string | null {
  const source = videoSource(link);
  if (!source) return null;
  return source.provider === "rutube"
    ? `https://${RUTUBE_HOST}/play/embed/${source.id}/`
    : `https://${YOUTUBE_HOST}/embed/${source.id}?playsinline=1`;
}

/**
 * Any value but "rutube" gets the YouTube name, unknown ones included.
 */
export function videoProviderName(provider: string): string {
  return provider === "rutube" ? "Rutube" : "YouTube";
}
