import { isOneOf } from "./option-list";

export const NAME_MAX_LENGTH = 80;
export const STATUS_LINE_MAX_LENGTH = 140;
export const ABOUT_MAX_LENGTH = 2000;
export const LANGUAGES_MAX = 10;
export const SPIRITUAL_AFFILIATION_MAX_LENGTH = 160;
export const REGISTRATION_NOTE_MAX_LENGTH = 300;
export const CITY_PRIVACY_THRESHOLD = 3;

export const LOGIN_CLIENTS = ["site", "web-app", "telegram", "android"] as const;

/** The audiences of materials. "in_goodness" and "in_tradition" are the stages "practitioner" and "yogi". */
const WORLDVIEW_GROUPS = ["seeker", "in_goodness", "in_tradition", "devotee"] as const;
export type WorldviewGroup = (typeof WORLDVIEW_GROUPS)[number];

export function isWorldviewGroup(value: unknown): value is WorldviewGroup {
  return isOneOf(WORLDVIEW_GROUPS, value);
}

/** The spiritual name when there is one, else the name as it stands. */
export function resolveDisplayName(person: { name: string; spiritualName?: string | null }): string {
  return person.spiritualName?.trim() || person.name;
}
