import { browserTest } from "./browser-test";
import { button } from "./chat-page";

browserTest("a long press on the title of the calls leads to the check of the network", async (app) => {
  const page = await app.openMember("anna", { path: "/calls" });
  await page.getByRole("heading", { name: "Звонки" }).click({ delay: 700 });
  await button(page, "Запустить проверку связи").click();
  // The demo portal has no servers to reach.
  await page.getByText("TURN на сервере не настроен: проверится только STUN.").waitFor();
  await page.getByText("— | — | — | — | нет").waitFor();

  await button(page, "Запустить проверку как у звонка").click();
  await page.getByText("Ранний LAN-кандидат + gather_continually — типы: host").waitFor();
  await button(page, "Запустить проверку как у звонка").waitFor();
});
