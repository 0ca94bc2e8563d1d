import { phoneTest } from "./phone-test";

phoneTest("a guest finds the way in", null, async (phone) => {
  await phone.open();
  await phone.sees("Войти через Google");
});

phoneTest("a new member is asked about themselves", "oleg", async (phone) => {
  await phone.open();
  await phone.sees("Шаг 1 из 2 · Кто вы");
});

phoneTest("a member finds their chats, writes and is answered", "anna", async (phone) => {
  await phone.open();
  await phone.sees("Принёс книги, о которых говорили. Где встретимся?");
  await phone.follow("/chat/anna-nadezhda");
  await phone.write("Сообщение", "Вы придёте в субботу?");
  await phone.press("Отправить");
  await phone.sees("Вы придёте в субботу?");
  await phone.sees("Хороший вопрос! Думаю, да. А вы как считаете?");
});

phoneTest(
  "the way back from a work screen that a link has opened leads to the services",
  "anna",
  async (phone) => {
    await phone.open();
    await phone.follow("/work");
    await phone.press("Назад");
    await phone.sees("Поиск по Talinkora");
  },
);
