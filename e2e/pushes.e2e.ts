import { browserTest } from "./browser-test";

browserTest("a tap on a push opens the screen it is about", async (app) => {
  const page = await app.openMember("anna");
  await page.getByRole("tab", { name: "Чаты", selected: true }).waitFor();
  await app.request("POST", "/notifications/devices");
  await app.demo("/demo/push", {
    userId: "anna",
    notification: { title: "Новые люди рядом", body: "Познакомьтесь" },
    data: { url: "/people" },
  });
  await page.getByRole("button", { name: "Новые люди рядом" }).click();
  await page.getByRole("tab", { name: "Люди", selected: true }).waitFor();
});
