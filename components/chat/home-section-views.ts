import type { ComponentType } from "react";

import type { HomeSectionKey } from "@/chat/home-sections";
import { LateHomeStrip } from "@/components/blog/late-home-strip";
import { QuickConferenceRow } from "@/components/conferences/quick-conference-row";
import { ChatsStatusStrip } from "@/components/statuses/chats-status-strip";

/** What draws each optional section of the chats tab. */
export const HOME_SECTION_VIEWS: Record<HomeSectionKey, ComponentType> = {
  quickConference: QuickConferenceRow,
  statuses: ChatsStatusStrip,
  blog: LateHomeStrip,
};
