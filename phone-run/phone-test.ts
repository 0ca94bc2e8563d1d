import { test } from "node:test";

import { startPortal } from "@/demo-portal/portal";
import { TestPortal } from "@/e2e/test-portal";

import { Phone } from "./phone";

const LIMIT_MS = 60_000;

/** A phone with the app on it, whose process has just started: a member's ("anna"), or one that nobody signed in on. */
export class PhoneRun {
  private constructor(
    readonly portal: TestPortal,
    readonly phone: Phone,
  ) {}

  static async start(member: string | null): Promise<PhoneRun> {
    const portal = new TestPortal(await startPortal());
    const stored = member === null ? {} : await portal.signIn(member);
    return new PhoneRun(portal, new Phone({ origin: portal.origin, stored }));
  }

  /** A step in which nothing may go wrong; a failure tells what the phone showed. */
  async try(step: () => Promise<void>): Promise<void> {
    const { phone } = this;
    const problems: unknown[] = await step().then(
      () => [],
      (error: unknown) => [error instanceof Error ? error.stack : error],
    );
    problems.push(...phone.takeFailures());
    if (problems.length > 0)
      throw new Error([...problems, `On the screen: ${phone.texts.join(" · ")}`].join("\n\n"));
  }

  async end(): Promise<void> {
    this.phone.close();
    await this.portal.close();
  }
}

export function phoneTest(
  name: string,
  member: string | null,
  body: (phone: Phone, portal: TestPortal) => Promise<void>,
): void {
  test(name, { timeout: LIMIT_MS }, async () => {
    const run = await PhoneRun.start(member);
    await run.try(() => body(run.phone, run.portal)).finally(() => run.end());
  });
}
