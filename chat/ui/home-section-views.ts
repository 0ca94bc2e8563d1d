import type { ComponentType } from "react";

import type { HomeSectionKey } from "../home-sections";

import { LateHomeStrip } from "@/blog/ui/late-home-strip";
import { QuickConferenceRow } from "@/group-calls/conferences/ui/quick-conference-row";
import { ChatsStatusStrip } from "@/people/statuses/ui/chats-status-strip";

/** What draws each optional section of the chats tab. */
export const HOME_SECTION_VIEWS: Record<HomeSectionKey, ComponentType> = {
  quickConference: QuickConferenceRow,
  statuses: ChatsStatusStrip,
  blog: LateHomeStrip,
};
