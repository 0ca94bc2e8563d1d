import { useEffect, useState } from "react";

import { useUnfinishedWork } from "./unfinished-work";

/** What failed after its form had closed, also because the sign-in ran out. The same member's next form starts with it. */
export type Unsent<Form> = {
  of: (memberId: string | undefined) => Form | null;
  keep: (memberId: string | undefined, form: Form) => void;
  /** Once a form has taken it up. */
  forget: () => void;
};

export function createUnsent<Form>(): Unsent<Form> {
  let kept: { memberId: string; form: Form } | null = null;
  return {
    of: (memberId) => (kept?.memberId === memberId ? (kept?.form ?? null) : null),
    keep: (memberId, form) => void (kept = memberId === undefined ? null : { memberId, form }),
    forget: () => void (kept = null),
  };
}

/**
 * What a form starts with, null for nothing. From then on it is nowhere else: until it is done, the form can't be closed
 * without a loss.
 */
export function useUnsent<Form>(
  unsent: Unsent<Form>,
  memberId: string | undefined,
  isDone = false,
): Form | null {
  const [taken] = useState(() => unsent.of(memberId));
  useEffect(() => {
    if (taken) unsent.forget();
  }, [unsent, taken]);
  useUnfinishedWork(() => taken !== null && !isDone);
  return taken;
}
