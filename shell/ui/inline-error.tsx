import { InlineNotice } from "./inline-notice";

/** A failure shown in place. A screen reader tells it without interrupting itself. */
export function InlineError({ message }: { message: string }) {
  return <InlineNotice message={message} tone="magenta" />;
}
