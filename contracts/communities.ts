/**
 * Lists the kinds of community, from which their type is derived, and sets limits for a
 * community's texts and join requests.
 */
export const COMMUNITY_KINDS = [
  "yatra",
  "temple",
  "ashram",
  "nama_hatta",
  "farm",
  "club",
  "center",
  "project",
] as const;
export type CommunityKind = (typeof COMMUNITY_KINDS)[number];

export const COMMUNITY_NAME_MAX_LENGTH = 120;
export const COMMUNITY_DESCRIPTION_MAX_LENGTH = 4000;
export const COMMUNITY_MEMBER_TITLE_MAX_LENGTH = 60;
export const COMMUNITY_JOIN_MESSAGE_MAX_LENGTH = 500;
export const COMMUNITY_JOIN_REQUESTS_PER_DAY = 10;
