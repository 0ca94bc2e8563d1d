import { isOneOf } from "./option-list";
import { parseUrl } from "./parse-url";

const CANONICAL_HOST = "vk.com";
const HOSTS = ["vk.com", "www.vk.com", "m.vk.com", "vk.ru", "www.vk.ru", "m.vk.ru"];
const LINK_MAX_LENGTH = 2048;

const POST_ID = /^wall-?[1-9]\d{0,19}_[1-9]\d{0,19}$/;
const PROFILE_NAME = /^[A-Za-z0-9][\w.-]{0,63}$/;

/** The one link of a post on VK, from any link to it that a member may paste; null for everything else. */
export function canonicalVkPostUrl(value: unknown): string | null {
  const post = typeof value === "string" && value.length <= LINK_MAX_LENGTH ? postIdIn(value.trim()) : null;
  return post && `https://${CANONICAL_HOST}/${post}`;
}

function postIdIn(link: string): string | null {
  if (/[\s\\\u0000-\u001F\u007F]/.test(link)) return null;

  // The host ends right at the path, so no user name and no port can stand before it.
  const [, host, path] = /^https:\/\/([^/]+)(\/[^?#]*)/i.exec(link) ?? [];
  if (!host || !path || !isOneOf(HOSTS, host.toLowerCase())) return null;

  const url = parseUrl(link);
  // A path that the parser had to mend is not the one that was shown to the member.
  if (!url || url.pathname !== path) return null;

  const page = path.slice(1).replace(/\/$/, "");
  const [named, ...others] = url.searchParams.getAll("w");
  if (others.length > 0 || (named !== undefined && !POST_ID.test(named))) return null;

  if (POST_ID.test(page)) return named === undefined || named === page ? page : null;
  return named !== undefined && PROFILE_NAME.test(page) ? named : null;
}
