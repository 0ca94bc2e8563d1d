import { phoneTest } from "./phone-test";

phoneTest("another member signs in on the same phone", "anna", async (phone) => {
  await phone.open();
  await phone.follow("/account");
  await phone.press("Выйти");
  await phone.press("Войти через Google");
  await phone.signInAs("tihon");
  await phone.sees("Бесед пока нет. Найти людей и общины можно на соседних вкладках.");
});
