import { statusFormText, type PickedStatusMedia } from "./status-draft-rules";
import type { StatusApi } from "./statuses-api";

import { errorForLog } from "@/shell/api/error-text";
import { createOnceSender, idsBefore } from "@/shell/api/send-once";
import { appendFormPart, buildUploadFormPart } from "@/shell/api/upload-form-part";
import { singleFlight } from "@/shell/single-flight";

export type StatusToSend = { text: string; media: PickedStatusMedia | null };

export type StatusSender = {
  /** Learns what the member shows already. Without it, nothing that was sent can be told from that. */
  start: () => void;
  send: (status: StatusToSend) => Promise<unknown>;
};

/** Publishes statuses, none of them twice. */
export function createStatusSender(
  api: Pick<StatusApi, "create" | "feed">,
  { source, unreadable }: { source: string; /** What the member is told of a file. */ unreadable: string },
): StatusSender {
  let former: ReadonlySet<string> | null = null;

  const own = async () => (await api.feed()).mine?.statuses ?? [];

  const learn = singleFlight(async () => {
    former ??= await idsBefore(own);
  });

  async function formOf({ text, media }: StatusToSend): Promise<FormData> {
    const form = new FormData();
    const words = statusFormText(text);
    if (words !== null) form.append("text", words);
    if (media) {
      const part = await buildUploadFormPart(media).catch((error: unknown) => {
        console.warn(`[${source}]`, errorForLog(error));
        // The system's own words would tell the member nothing.
        throw new Error(unreadable);
      });
      appendFormPart(form, "file", part);
    }
    return form;
  }

  return {
    start: () => void learn().catch(() => undefined),
    send: createOnceSender<StatusToSend, unknown>({
      async send(status) {
        const form = await formOf(status);
        await learn();
        return api.create(form);
      },
      async look({ text, media }) {
        const known = former;
        if (known === null) return null;
        const words = statusFormText(text);
        return (
          (await own()).find(
            (status) =>
              !known.has(status.id) &&
              // Browsers send a form's line breaks as "\r\n".
              statusFormText((status.text ?? "").replaceAll("\r\n", "\n")) === words &&
              status.media?.kind === media?.kind,
          ) ?? null
        );
      },
      isSame: (one, other) =>
        statusFormText(one.text) === statusFormText(other.text) && one.media?.uri === other.media?.uri,
    }),
  };
}
