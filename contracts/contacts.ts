export const CONTACTS_REQUESTS_PER_DAY = 10;
export const CONTACTS_COUNT_THRESHOLD = 5;
/** The shortest reason for hiding a profile. */
export const CONTACTS_HIDE_REASON_MIN_LENGTH = 5;
