import type { ChatAttachmentInput, ChatMessage, ChatSendRequest, ChatUploadResult } from "../records";

import { CHAT_MAX_ATTACHMENTS } from "@/contracts/chat";

/** Null when there is nothing to send. */
export function buildSendRequest({
  body,
  replyToId,
  attachments,
}: {
  body: string;
  replyToId?: string | null;
  attachments: readonly ChatAttachmentInput[];
}): ChatSendRequest | null {
  const text = body.trim();
  if (!text && attachments.length === 0) return null;
  return {
    ...(text && { body: text }),
    ...(replyToId && { replyToId }),
    ...(attachments.length > 0 && { attachments: [...attachments] }),
  };
}

/** Null when no text is left: a message is deleted, not emptied. */
export function buildEditRequest(draft: string): { body: string } | null {
  const body = draft.trim();
  return body ? { body } : null;
}

export function canSubmitComposer({
  editing,
  draft,
  attachmentsCount,
  uploading,
}: {
  editing: boolean;
  draft: string;
  attachmentsCount: number;
  uploading: boolean;
}): boolean {
  if (uploading) return false;
  return draft.trim() !== "" || (!editing && attachmentsCount > 0);
}

export type EditDrafts = {
  draft: string;
  /** What was typed before the edit, to come back after it. */
  draftBeforeEdit: string | null;
};

export function enterEditMode({
  currentEditingId,
  nextMessage,
  currentDraft,
  savedDraft,
}: {
  currentEditingId: string | null;
  nextMessage: ChatMessage;
  currentDraft: string;
  savedDraft: string | null;
}): EditDrafts {
  return {
    draft: nextMessage.body,
    draftBeforeEdit: currentEditingId === null ? currentDraft : savedDraft,
  };
}

export function exitEditMode(draftBeforeEdit: string | null): EditDrafts {
  return { draft: draftBeforeEdit ?? "", draftBeforeEdit: null };
}

export function restoreReplyAfterEdit(replyBeforeEdit: ChatMessage | null): {
  replyTo: ChatMessage | null;
  replyBeforeEdit: null;
} {
  return { replyTo: replyBeforeEdit, replyBeforeEdit: null };
}

export function canAddAttachment(count: number): boolean {
  return count < CHAT_MAX_ATTACHMENTS;
}

export function addAttachment(
  staged: readonly ChatAttachmentInput[],
  input: ChatAttachmentInput,
): ChatAttachmentInput[] {
  return canAddAttachment(staged.length) ? [...staged, input] : [...staged];
}

export function removeAttachmentAt(
  staged: readonly ChatAttachmentInput[],
  index: number,
): ChatAttachmentInput[] {
  return staged.filter((_, position) => position !== index);
}

export function toAttachmentInput(
  { kind, url, key, mimeType, sizeBytes, width, height }: ChatUploadResult,
  fileName: string,
): ChatAttachmentInput {
  const input = { kind, url, key, mimeType, sizeBytes, width, height };
  return kind === "file" ? { ...input, title: fileName } : input;
}

export function toVoiceAttachmentInput(
  { url, key, mimeType, sizeBytes }: ChatUploadResult,
  durationSec: number,
  levels: readonly number[],
): ChatAttachmentInput {
  return { kind: "voice", url, key, mimeType, sizeBytes, durationSec, waveform: [...levels] };
}
