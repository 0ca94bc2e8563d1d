import { browserTest } from "./browser-test";
import { button } from "./chat-page";

browserTest("a member comes first for a while, and sees for how long still", async (app) => {
  app.expectErrors(/503/);
  const anna = await app.openMember("anna", { path: "/union/recommendations" });
  await button(anna, "Понятно").click();
  await button(anna, "Включить «Внимание»").click();
  const sheet = anna.getByRole("dialog");
  await sheet.getByText(/^40 минут ваша анкета/).waitFor();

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
  await sheet.getByRole("button", { name: "Понятно" }).click();
  await sheet.waitFor({ state: "detached" });
});
