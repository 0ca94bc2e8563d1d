import { statusFormText, type PickedStatusMedia } from "./status-draft-rules";
import type { StatusApi } from "./statuses-api";

import { describeError } from "@/shell/api/error-text";
import { isRefusal } from "@/shell/api/refusal";
import { appendFormPart, buildUploadFormPart } from "@/shell/api/upload-form-part";

export type StatusToSend = { text: string; media: PickedStatusMedia | null };

export type StatusSender = {
  /** Learns what the member shows already. Without it, nothing that was sent can be told from that. */
  start: () => void;
  send: (status: StatusToSend) => Promise<void>;
};

/** Sends a status. One whose answer was lost is looked for before it goes out again. */
export function createStatusSender(
  api: Pick<StatusApi, "create" | "feed">,
  { source, unreadable }: { source: string; /** What the member is told of a file. */ unreadable: string },
): StatusSender {
  let former: ReadonlySet<string> | null = null;
  let doubtful: string | null = null;

  const own = async () => (await api.feed()).mine?.statuses ?? [];

  async function hasArrived({ text, media }: StatusToSend): Promise<boolean> {
    const known = former;
    if (!known) return false;
    return (await own()).some(
      (status) =>
        !known.has(status.id) &&
        // Browsers send a form's line breaks as "\r\n".
        statusFormText((status.text ?? "").replaceAll("\r\n", "\n")) === statusFormText(text) &&
        status.media?.kind === media?.kind,
    );
  }

  async function formOf({ text, media }: StatusToSend): Promise<FormData> {
    const form = new FormData();
    const words = statusFormText(text);
    if (words !== null) form.append("text", words);
    if (media) {
      const part = await buildUploadFormPart(media).catch((error: unknown) => {
        console.warn(`[${source}]`, describeError(error));
        // The system's own words would tell the member nothing.
        throw new Error(unreadable);
      });
      appendFormPart(form, "file", part);
    }
    return form;
  }

  return {
    start() {
      own().then(
        (statuses) => {
          former ??= new Set(statuses.map(({ id }) => id));
        },
        () => undefined,
      );
    },
    async send(status) {
      const key = JSON.stringify([statusFormText(status.text), status.media?.uri]);
      if (key === doubtful && (await hasArrived(status))) return;
      const form = await formOf(status);
      try {
        await api.create(form);
      } catch (error) {
        doubtful = isRefusal(error) ? null : key;
        throw error;
      }
    },
  };
}
