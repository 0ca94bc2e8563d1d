/** Many press twice where once is enough: within this time a second press is part of the first. */
export const DOUBLE_PRESS_MS = 400;
