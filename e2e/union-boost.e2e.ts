/*
 * Switches on the boost «Внимание» from the deck and checks what the member is told about it. The
 * first test goes from a failed attempt to a successful one, then follows the remaining time
 * through closing and reopening the deck. The second leaves the sheet while the request is still
 * under way. Both order the failure through `app.demo`, so the 503 has to be expected in the
 * console.
 */
import assert from "node:assert/strict";

import { browserTest } from "./browser-test";
import { button } from "./chat-page";
import { followLink } from "./follow-link";

import { DOUBLE_PRESS_MS } from "@/shell/double-press";

browserTest("a member comes first for a while, and sees for how long still", async (app) => {
  app.expectErrors(/503/);
  const anna = await app.openMember("anna", { path: "/union/recommendations" });
  await button(anna, "Понятно").click();
  await button(anna, "Включить «Внимание»").click();
  const sheet = anna.getByRole("dialog");
  await sheet.getByText(/^40 минут ваша анкета/).waitFor();

  // One failure is ordered: the first press brings the alert inside the sheet, the second goes
  // through and closes it.
  await app.demo("/demo/rules", { method: "POST", path: "/union/boost", status: 503, times: 1 });
  const activate = sheet.getByRole("button", { name: "Включить «Внимание»" });
  await activate.click();
  await sheet.getByRole("alert").waitFor();
  await activate.click();
  await sheet.waitFor({ state: "detached" });

  // It runs on while the deck is closed.
  const left = anna.getByRole("button", { name: /^«Внимание» включено, осталось 39:\d\d$/ });
  await left.waitFor();
  await button(anna, "Закрыть колоду").click();
  await left.waitFor({ state: "detached" });
  await button(anna, "Свайпами").click();
  await left.click();
  await sheet.getByText(/раньше остальных ещё\s39:\d\d\.$/).waitFor();

  // The likes are sent from where this button is: a double press must send none.
  const person = anna.getByRole("link", { name: /\. Открыть анкету$/ });
  const shown = await person.innerText();
  const superlike = await button(anna, "Суперлайк").boundingBox();
  assert.ok(superlike);
  const [x, y] = [superlike.x + superlike.width / 2, superlike.y + superlike.height / 2];
  // Raw coordinates hit whatever lies on top, first the sheet and then perhaps the deck under it.
  // `clickCount: 2` marks the later press as the second half of a double press.
  await anna.mouse.click(x, y);
  await anna.waitForTimeout(150);
  await anna.mouse.down({ clickCount: 2 });
  await anna.mouse.up({ clickCount: 2 });
  await sheet.waitFor({ state: "detached" });
  // A like would bring up the next card, so the name is compared after a pause that gives it time
  // to change.
  await anna.waitForTimeout(DOUBLE_PRESS_MS);
  assert.equal(await person.innerText(), shown);
});

browserTest("whoever has left the sheet hears that the boost failed", async (app) => {
  app.expectErrors(/503/);
  const anna = await app.openMember("anna", { path: "/union/recommendations" });
  await button(anna, "Понятно").click();
  await button(anna, "Включить «Внимание»").click();
  // The two seconds let the link be followed before the 503 arrives.
  await app.demo("/demo/rules", { method: "POST", path: "/union/boost", delayMs: 2000, status: 503 });
  await anna.getByRole("dialog").getByRole("button", { name: "Включить «Внимание»" }).click();
  await followLink(anna, "/people");
  await anna.getByRole("alert").getByText("«Внимание» не включено").waitFor();
});
