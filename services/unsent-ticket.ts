import type { SupportApi } from "./support-api";
import type { SupportDraft } from "./support-draft";

type UnsentTicket = {
  draft: SupportDraft;
  /** Remembers whether the answer was lost, so that the ticket isn't made twice. */
  support: SupportApi;
  /** The sign-in that it belongs to. */
  signIn: unknown;
};

/** A ticket that failed after its form had been closed. The next form starts with it. */
let unsent: UnsentTicket | null = null;

export function unsentTicket(signIn: unknown): UnsentTicket | null {
  return unsent?.signIn === signIn ? unsent : null;
}

export function keepTicket(ticket: UnsentTicket | null): void {
  unsent = ticket;
}
