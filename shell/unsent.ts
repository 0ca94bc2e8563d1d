/** What failed after its form had closed. The next form of the same sign-in starts with it. */
export type Unsent<Form> = {
  of: (signIn: unknown) => Form | null;
  keep: (signIn: unknown, form: Form) => void;
  /** Once a form has taken it up. */
  forget: () => void;
};

export function createUnsent<Form>(): Unsent<Form> {
  let kept: { signIn: unknown; form: Form } | null = null;
  return {
    of: (signIn) => (kept !== null && kept.signIn === signIn ? kept.form : null),
    keep: (signIn, form) => void (kept = { signIn, form }),
    forget: () => void (kept = null),
  };
}
