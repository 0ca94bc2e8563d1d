import type { ChatApi } from "../chat-api";
import type { ChatUploadResult } from "../records";
import { registerAndSweepLocalVoiceFile } from "./local-voice-files";

import type { AudioRecorder, RecordedFile } from "@/platform/audio-recorder";
import { deleteFile } from "@/platform/files";
import { FormerMemberError } from "@/shell/api/api-client";
import { appendFormPart, buildUploadFormPart, type UploadFormPart } from "@/shell/api/upload-form-part";

export const VOICE_UPLOAD_FILE_NAME = "voice.m4a";
export const VOICE_UPLOAD_MIME_TYPE = "audio/mp4";

/** Fails when the recording can't be read. */
export function buildVoiceUploadPart(uri: string): Promise<UploadFormPart> {
  return buildUploadFormPart({ uri, name: VOICE_UPLOAD_FILE_NAME, type: VOICE_UPLOAD_MIME_TYPE });
}

export function describeVoiceUploadError(): string {
  return "Не удалось отправить голосовое";
}

/** An uploaded recording stays on the phone, where its sender may want to hear it. */
export async function uploadRecording(
  api: Pick<ChatApi, "upload">,
  conversationId: string,
  file: RecordedFile,
): Promise<ChatUploadResult | "failed" | "signed out"> {
  try {
    const result = await api.upload(conversationId, await uploadForm(file));
    registerAndSweepLocalVoiceFile(result.url, file.uri).catch(() => undefined);
    return result;
  } catch (error) {
    console.warn("[voice] загрузка голосового не удалась", error);
    deleteFile(file.uri).catch(() => undefined);
    return error instanceof FormerMemberError ? "signed out" : "failed";
  }
}

/** A browser records in a format of its own, which goes up as what it is. */
async function uploadForm({ uri, mimeType }: RecordedFile): Promise<FormData> {
  const part = await buildVoiceUploadPart(uri);
  const form = new FormData();
  appendFormPart(
    form,
    "file",
    mimeType === part.type ? part : { ...part, name: "voice.webm", type: mimeType },
  );
  return form;
}

export async function discardRecording(recorder: AudioRecorder): Promise<void> {
  const file = await recorder.stop().catch(() => null);
  if (file) await deleteFile(file.uri).catch(() => undefined);
}
