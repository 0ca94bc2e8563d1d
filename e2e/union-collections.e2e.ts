/*
 * Opens a collection from its tab, checks the filter it sends to the feed, and goes back. A
 * request from another member arrives meanwhile, so the count of new likes must have grown by one
 * on return.
 */
import assert from "node:assert/strict";

import { browserTest } from "./browser-test";
import { button } from "./chat-page";

import { DOUBLE_PRESS_MS } from "@/shell/double-press";

browserTest("a collection shows whom it is for, and the way back leads to the others", async (app) => {
  const anna = await app.openMember("anna", { path: "/union/collections" });
  const likes = anna.getByRole("tab", { name: /^Лайки, новых: \d+$/ });
  // The match is an array with one string, which `Number` turns into its number: ["3"] becomes 3.
  const waiting = Number((await likes.getAttribute("aria-label"))?.match(/\d+/));

  const card = button(anna, "Высокая совместимость. Совпадение по целям и ценностям от 70%");
  await anna.waitForTimeout(DOUBLE_PRESS_MS);
  await card.dblclick();
  const { query } = await app.request("GET", "/union/recommendations");
  assert.deepEqual(query, { minScore: "70", page: "1", pageSize: "24" });

  await button(anna, "Понятно").click();
  await button(anna, "Закрыть колоду").click();
  await anna.getByText("Подборка «Высокая совместимость».").waitFor();

  // Sent while the tabs are out of sight, so the old count would be stale.
  await app.as("pavel", "POST", "/union/connection-requests", { toUserId: "anna" });
  await anna.goBack();
  await card.waitFor();
  await anna.getByRole("tab", { name: `Лайки, новых: ${waiting + 1}` }).waitFor();
});
