import { CHAT_CONFERENCE_LINK_PATH, CHAT_CONFERENCE_TOKEN_LENGTH } from "@/contracts/catalogue";

import { PORTAL_ORIGIN } from "../../server/exchange";

/** By conversation: one conference of every sort. */
export const SEEDED_TOKENS: Record<string, string> = {
  thursday: tokenOf("open"),
  evening: tokenOf("live"),
  duty: tokenOf("full"),
  planning: tokenOf("revoked"),
  letters: tokenOf("expired"),
};

/** Readable, for addresses and logs: "live0000…". */
function tokenOf(word: string): string {
  return word.padEnd(CHAT_CONFERENCE_TOKEN_LENGTH, "0");
}

export function conferenceUrl(token: string): string {
  return `${PORTAL_ORIGIN}${CHAT_CONFERENCE_LINK_PATH}${token}`;
}
