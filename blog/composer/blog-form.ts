import type { BlogApi } from "../blog-api";
import { blogDraftFields, type BlogDraft } from "./blog-draft";

import { errorForLog } from "@/shell/api/error-text";
import { appendFormPart, buildUploadFormPart } from "@/shell/api/upload-form-part";

/** A photo that the member had picked can't be read any more. */
export class PhotoGoneError extends Error {
  /** `place` is counted from 1. */
  constructor(
    readonly place: number,
    reason: unknown,
  ) {
    super(errorForLog(reason));
  }
}

/** What `create` sends. Fails before anything is sent when a photo can't be read. */
export async function blogPostBody(
  draft: BlogDraft,
  buildPart: typeof buildUploadFormPart = buildUploadFormPart,
): Promise<Parameters<BlogApi["create"]>[0]> {
  const fields = blogDraftFields(draft);
  if (draft.photos.length === 0) return fields;
  const { title, text } = fields;
  const form = new FormData();
  if (title !== null) form.append("title", title);
  form.append("text", text);
  // One after another: each file is read whole, and a phone must not hold ten of them at once.
  for (const [index, photo] of draft.photos.entries()) {
    const part = await buildPart(photo).catch((error: unknown) => {
      throw new PhotoGoneError(index + 1, error);
    });
    appendFormPart(form, "files", part);
  }
  return form;
}
