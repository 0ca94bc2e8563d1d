import { after, test } from "node:test";

import type { PortalOptions } from "@/demo-portal/portal";

import { closeBrowser, TestApp } from "./test-app";

const LIMIT_MS = 60_000;

/** A test in real browsers against a portal of its own; a failure tells what each window showed. */
export function browserTest(
  name: string,
  body: (app: TestApp) => Promise<void>,
  portal: PortalOptions = {},
): void {
  test(name, { timeout: LIMIT_MS }, async () => {
    const app = await TestApp.start(portal);
    try {
      await body(app);
      app.checkConsoles();
    } catch (error) {
      const shown = await app.describeWindows(name);
      throw new Error(`${error instanceof Error ? error.stack : String(error)}\n\n${shown}`);
    } finally {
      await app.close();
    }
  });
}

after(closeBrowser);
