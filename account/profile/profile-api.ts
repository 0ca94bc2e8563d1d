/*
 * Talks to the server about the member's own record and words its failures. The schema extends
 * what the session reads with the profile's own texts, and it goes along with each request as the
 * expected reply. The record type is inferred from that schema, so the two can't drift apart.
 */
import * as v from "valibot";

import type { LineageId } from "@/contracts/lineages";
import { ApiError, type ApiClient } from "@/shell/api/api-client";
import { statusText } from "@/shell/api/error-text";
import { orNull } from "@/shell/api/schema";
import { memberReply } from "@/shell/session/session-user";

/** The member's own record: what the session reads, and what only the profile shows. */
const profileRecordSchema = v.object({
  ...memberReply.entries,
  statusLine: orNull(v.string()),
  about: orNull(v.string()),
});

export type ProfileRecord = v.InferOutput<typeof profileRecordSchema>;

/** Only what changes is sent; null empties a field. */
export type ProfileUpdate = {
  name?: string;
  spiritualName?: string | null;
  statusLine?: string | null;
  about?: string | null;
  gender?: "male" | "female";
  lineage?: LineageId;
};

export type ProfileApi = {
  me(): Promise<ProfileRecord>;
  update(body: ProfileUpdate): Promise<ProfileRecord>;
  /** The picture is the part "file". */
  uploadAvatar(formData: FormData): Promise<ProfileRecord>;
  deleteAvatar(): Promise<ProfileRecord>;
};

export function createProfileApi(api: ApiClient): ProfileApi {
  // All four calls answer with the whole record, so a caller can put any reply in place of the one
  // it holds.
  const reply = profileRecordSchema;
  return {
    me: () => api.request("/users/me", { reply }),
    update: (body) => api.request("/profile", { method: "PATCH", body, reply }),
    uploadAvatar: (formData) => api.request("/profile/avatar", { method: "POST", body: formData, reply }),
    deleteAvatar: () => api.request("/profile/avatar", { method: "DELETE", reply }),
  };
}

export function describeProfileError(error: unknown, fallback = "Не удалось сохранить профиль."): string {
  // Anything but an ApiError is told as a lost connection, even an error thrown by mistake in the
  // code that called.
  if (!(error instanceof ApiError)) return "Нет соединения с сервером.";
  const { status, message } = error;
  if (status === 0) return message;
  // Must stand before statusText, so that a wording for the status can't replace the one that
  // names the photo limit.
  if (status === 413) return "Фото слишком большое — до 5 МБ.";
  return statusText(status) ?? (message || fallback);
}
