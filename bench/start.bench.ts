/*
 * Starts the app with its default data, times the opening up to the first tab, and returns one
 * figure.
 */
import { type Figure, milliseconds } from "./figures";
import { openTime } from "./open-time";

import { TestApp } from "@/e2e/test-app";

export async function measure(): Promise<Figure[]> {
  const app = await TestApp.start();
  const time = await openTime(app, '[role="tab"]');
  await app.close();
  return [{ what: "From opening the page to the tabs", value: milliseconds(time) }];
}
