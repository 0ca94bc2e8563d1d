import type { CreateSupportTicketRequest } from "./support-api";
import { SUPPORT_ORIGINS, type SupportOrigin } from "./support-origins";
import { SUPPORT_MESSAGE_MAX, SUPPORT_SUBJECT_MAX } from "./support-tickets";
import type { SupportTicketCategory } from "./ticket-labels";

/** A new ticket as the member writes it. */
export type SupportDraft = {
  category: SupportTicketCategory;
  subject: string;
  message: string;
  /** Whether the device report goes with it. */
  attachDevice: boolean;
};

export type SupportDraftCheck =
  | { ok: true; request: CreateSupportTicketRequest }
  | { ok: false; field: "subject" | "message"; error: string };

const BEFORE_REPORT = "\n\n";

export function initialSupportDraft(origin: SupportOrigin | null): SupportDraft {
  const { category, subject } = origin
    ? SUPPORT_ORIGINS[origin]
    : { category: "other" as const, subject: "" };
  return { category, subject, message: "", attachDevice: true };
}

/** The report that goes with the ticket; empty when none does. */
export function attachedReport({ attachDevice }: SupportDraft, report: string): string {
  return attachDevice ? report : "";
}

/** How long the member's own text may be beside the report. */
export function messageRoom(report: string): number {
  return SUPPORT_MESSAGE_MAX - (report === "" ? 0 : report.length + BEFORE_REPORT.length);
}

export function composeSupportMessage(message: string, report: string): string {
  return message.trim() + (report === "" ? "" : BEFORE_REPORT + report);
}

/** The first thing that is wrong with the draft, or what to send. */
export function checkSupportDraft(draft: SupportDraft, report: string): SupportDraftCheck {
  const subject = draft.subject.trim();
  const message = draft.message.trim();
  const attached = attachedReport(draft, report);
  const room = messageRoom(attached);
  const wrong = (field: "subject" | "message", error: string) => ({ ok: false, field, error }) as const;

  if (subject === "") return wrong("subject", "Напишите тему — пару слов о вопросе.");
  if (subject.length > SUPPORT_SUBJECT_MAX) {
    return wrong("subject", `Тема длиннее ${SUPPORT_SUBJECT_MAX} знаков — сократите её.`);
  }
  if (message === "") return wrong("message", "Опишите, что случилось: что делали и что пошло не так.");
  if (message.length > room) {
    const instead = attached === "" ? "" : " или не прикладывайте сведения";
    return wrong("message", `Текст длиннее ${room} знаков — сократите его${instead}.`);
  }
  return {
    ok: true,
    request: { subject, category: draft.category, message: composeSupportMessage(message, attached) },
  };
}
