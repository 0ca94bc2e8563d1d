import { conferenceShareText } from "./conference-rules";

import { shareText } from "@/platform/share";

/** Offers the link to the member's other apps. Null when it went nowhere. */
export async function shareConference(url: string): Promise<"shared" | "copied" | null> {
  const outcome = await shareText(conferenceShareText(url)).catch(() => null);
  return outcome === "dismissed" ? null : outcome;
}
