/*
 * Reads and changes the member's own record over HTTP and turns a failed call into a Russian
 * sentence for the screen. The calls catch nothing themselves, so a rejection reaches the caller,
 * who can pass it on for wording.
 */
import type { LineageId } from "@/contracts/catalogue";
import { ApiError, type ApiClient } from "@/shell/api/api-client";
import { statusText } from "@/shell/api/error-text";

/** The member's own record. The server sends more; each area names what it reads. */
export type ProfileRecord = {
  id: string;
  name: string;
  spiritualName: string | null;
  statusLine: string | null;
  about: string | null;
  avatarUrl: string | null;
};

/** Only what changes is sent; null empties a field. */
export type ProfileUpdate = {
  name?: string;
  spiritualName?: string | null;
  statusLine?: string | null;
  about?: string | null;
  /**
   * Unlike the texts above, gender and lineage can be set but not emptied: their types leave out
   * null.
   */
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
  return {
    me: () => api.request("/users/me"),
    update: (body) => api.request("/profile", { method: "PATCH", body }),
    uploadAvatar: (formData) => api.request("/profile/avatar", { method: "POST", body: formData }),
    deleteAvatar: () => api.request("/profile/avatar", { method: "DELETE" }),
  };
}

export function describeProfileError(error: unknown, fallback = "Не удалось сохранить профиль."): string {
  if (!(error instanceof ApiError)) return "Нет соединения с сервером.";
  const { status, message } = error;
  // Status 0 carries its own wording, so it is shown as it stands.
  if (status === 0) return message;
  if (status === 413) return "Фото слишком большое — до 5 МБ.";
  // A wording for the status wins over the server's message. The || matters: an empty message also
  // gives way to the fallback, which ?? would not allow.
  return statusText(status) ?? (message || fallback);
}
