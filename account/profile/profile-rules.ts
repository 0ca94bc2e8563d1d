/*
 * Holds the rules between the profile editor's texts and the stored record. Stored nulls become
 * empty texts for editing, and on the way back emptied texts become null again. Checking and
 * comparing both work on normalized values, so what passes the check is what gets sent. Nothing
 * here keeps state.
 */
import type { ProfileRecord, ProfileUpdate } from "./profile-api";

import { findNameError } from "@/contracts/name-rules";
import {
  ABOUT_MAX_LENGTH,
  NAME_MAX_LENGTH,
  resolveDisplayName,
  STATUS_LINE_MAX_LENGTH,
} from "@/contracts/profile";

/** What the editor compares its values with. */
export type StoredProfile = Pick<ProfileRecord, keyof ProfileForm>;

/** The editor's values as typed; an absent one is the empty text. */
export type ProfileForm = { name: string; spiritualName: string; statusLine: string; about: string };
export type ProfileFieldError = { field: keyof ProfileForm; message: string };

export const PROFILE_FIELD_LIMITS = {
  name: NAME_MAX_LENGTH,
  spiritualName: NAME_MAX_LENGTH,
  statusLine: STATUS_LINE_MAX_LENGTH,
  about: ABOUT_MAX_LENGTH,
} as const satisfies Record<keyof ProfileForm, number>;

export function profileFormValues(record: StoredProfile): ProfileForm {
  return {
    name: record.name,
    spiritualName: record.spiritualName ?? "",
    statusLine: record.statusLine ?? "",
    about: record.about ?? "",
  };
}

export function displayNamePreview({ name, spiritualName }: ProfileForm): string {
  // The spiritual name goes in untrimmed, so resolveDisplayName has to cope with one made of
  // spaces.
  return resolveDisplayName({ name: name.trim(), spiritualName });
}

/** The status is one line, whatever was pasted into it. */
export function normalizeStatusLineValue(text: string): string {
  // Line breaks and tabs count as whitespace too: " Читаю \n\t Гиту " becomes "Читаю Гиту".
  return text.replace(/\s+/g, " ").trim();
}

function normalized(form: ProfileForm): ProfileForm {
  return {
    name: form.name.trim(),
    spiritualName: form.spiritualName.trim(),
    statusLine: normalizeStatusLineValue(form.statusLine),
    about: form.about.trim(),
  };
}

/**
 * Returns the first error in the order of the checks, or null.
 */
export function findProfileError(form: ProfileForm): ProfileFieldError | null {
  const { name, spiritualName, statusLine, about } = normalized(form);
  const nameError = findNameError(name, "Имя");
  if (nameError) return { field: "name", message: nameError };
  // The spiritual name is optional: empty after trimming, it skips the check that the name must
  // pass.
  const spiritualNameError = spiritualName ? findNameError(spiritualName, "Духовное имя") : null;
  if (spiritualNameError) return { field: "spiritualName", message: spiritualNameError };
  if (statusLine.length > STATUS_LINE_MAX_LENGTH) {
    return { field: "statusLine", message: `Статус не длиннее ${STATUS_LINE_MAX_LENGTH} символов` };
  }
  if (about.length > ABOUT_MAX_LENGTH) {
    return { field: "about", message: `Рассказ о себе не длиннее ${ABOUT_MAX_LENGTH} символов` };
  }
  return null;
}

/** Holds only the fields whose meaning changed; empty when there is nothing to save. */
export function buildProfileUpdate(form: ProfileForm, record: StoredProfile): ProfileUpdate {
  const next = normalized(form);
  // The stored side is normalized as well; otherwise stray spaces in an old record would count as
  // a change nobody made.
  const stored = normalized(profileFormValues(record));
  const update: ProfileUpdate = {};
  if (next.name !== stored.name) update.name = next.name;
  // An emptied field is sent as null. The name has no such case, since findProfileError is there
  // to turn down an empty one.
  if (next.spiritualName !== stored.spiritualName) update.spiritualName = next.spiritualName || null;
  if (next.statusLine !== stored.statusLine) update.statusLine = next.statusLine || null;
  if (next.about !== stored.about) update.about = next.about || null;
  return update;
}

export function hasProfileChanges(form: ProfileForm, record: StoredProfile): boolean {
  return Object.keys(buildProfileUpdate(form, record)).length > 0;
}

export function remainingChars(value: string, limit: number): number {
  // Goes below zero for a text over the limit, and counts the raw value, outer spaces included.
  return limit - value.length;
}

/** The counter appears for the last quarter of the limit. */
export function shouldShowCounter(value: string, limit: number): boolean {
  // For a limit of 2000 the counter shows once 500 or fewer are left, so from 1500 characters on.
  return remainingChars(value, limit) <= Math.ceil(limit / 4);
}
