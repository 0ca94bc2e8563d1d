import { browserTest } from "./browser-test";

browserTest("a pinned service stands above every tab until it is taken off", async (app) => {
  const page = await app.openMember("anna", { path: "/services" });
  const bar = page.getByRole("toolbar", { name: "Быстрый доступ к сервисам" });
  const pin = page.getByRole("switch", { name: "Закрепить сверху: Музыка" });
  await page.getByRole("button", { name: "Настроить быстрый доступ" }).click();
  await pin.click();
  await bar.getByRole("link", { name: "Музыка" }).waitFor();

  await page.getByRole("tab", { name: "Люди" }).click();
  await bar.getByRole("link", { name: "Музыка" }).waitFor();

  const reopened = await app.reopen(page, "/services");
  const barAgain = reopened.getByRole("toolbar", { name: "Быстрый доступ к сервисам" });
  await barAgain.getByRole("link", { name: "Музыка" }).waitFor();
  await reopened.getByRole("button", { name: "Настроить быстрый доступ" }).click();
  await reopened.getByRole("switch", { name: "Закрепить сверху: Музыка" }).click();
  await barAgain.waitFor({ state: "detached" });
});
