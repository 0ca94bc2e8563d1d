import { contactDetails } from "./contact-details";

const shown = (contacts: Parameters<typeof contactDetails>[0]) =>
  contactDetails(contacts).map(({ label, value }) => `${label}: ${value}`);

test("messengers come before links, without blanks", () => {
  expect(
    shown({
      messengers: { phone: " +7 900 ", telegram: "@anna", whatsapp: "  ", mx: null },
      socialLinks: { website: "https://anna.example", telegram: "t.me/anna_blog", vk: "" },
    }),
  ).toEqual([
    "Telegram: @anna",
    "Телефон: +7 900",
    "Telegram-канал: t.me/anna_blog",
    "Сайт: https://anna.example",
  ]);
  expect(shown({ messengers: null })).toEqual([]);
});

test("a link that repeats a messenger shows once; two alike links both show", () => {
  expect(
    shown({
      messengers: { telegram: "t.me/anna" },
      socialLinks: { telegram: " t.me/anna ", vk: "anna", tiktok: "anna" },
    }),
  ).toEqual(["Telegram: t.me/anna", "VK: anna", "TikTok: anna"]);
});
