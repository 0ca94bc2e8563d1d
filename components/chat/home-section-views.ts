import type { ComponentType } from "react";

import type { HomeSectionKey } from "@/chat/home-sections";
import { QuickConferenceRow } from "@/components/conferences/quick-conference-row";
import { ChatsStatusStrip } from "@/components/statuses/chats-status-strip";

/**
 * What draws each optional section of the chats tab. One that is still to come has neither room there nor a
 * switch in the settings, which are reached once there is a first one.
 */
export const HOME_SECTION_VIEWS: Partial<Record<HomeSectionKey, ComponentType>> = {
  quickConference: QuickConferenceRow,
  statuses: ChatsStatusStrip,
};
