/*
 * Covers what the account screen shows of the ways to sign in: rows made from the server's list,
 * the action or note for each row, and the e-mail line. It also follows linking by web page, from
 * the address that is opened to the notice read from the query on return. The last table fixes how
 * failures are worded.
 */
import { accountEmailLabel, buildProviderRows, providerOffer } from "./identities";
import { describeIdentitiesError } from "./identities-api";
import { buildLinkUrl, linkNotice, readLinkQuery } from "./identities-link";

import { ApiError } from "@/shell/api/api-client";

test("the rows follow the first entry of each known provider", () => {
  // vk has no row on this screen. Of the two telegram entries the first one counts, so canUnlink
  // comes out false.
  const identities = [
    { provider: "vk", canUnlink: true },
    { provider: "telegram", canUnlink: false },
    { provider: "telegram", canUnlink: true },
  ];
  expect(buildProviderRows({ identities, placeholderEmail: false })).toEqual([
    { provider: "google", linked: false, canUnlink: false },
    { provider: "yandex", linked: false, canUnlink: false },
    { provider: "telegram", linked: true, canUnlink: false },
  ]);
});

/**
 * Each build extends the one before, so inside Telegram inBrowser is true as well.
 */
const phone = { inBrowser: false, inTelegram: false, telegramBotHandle: "@own_bot" };
const browser = { ...phone, inBrowser: true };
const telegram = { ...browser, inTelegram: true };
const free = { linked: false, canUnlink: false };

// The first two rows are linked, where the build plays no part. The others depend on it, and for
// telegram a browser alone isn't enough.
test.each([
  [phone, { provider: "google", linked: true, canUnlink: true }, { action: "unlink" }],
  [
    browser,
    { provider: "telegram", linked: true, canUnlink: false },
    { action: null, note: "Последний способ входа — сначала привяжите другой." },
  ],
  [
    phone,
    { provider: "yandex", ...free },
    { action: null, note: "Доступно в веб-версии Talinkora в браузере." },
  ],
  [browser, { provider: "yandex", ...free }, { action: "link" }],
  [
    browser,
    { provider: "telegram", ...free },
    { action: null, note: "Откройте Talinkora в Telegram через @own_bot, чтобы привязать Telegram." },
  ],
  [telegram, { provider: "telegram", ...free }, { action: "link" }],
] as const)("%o offers for %o: %o", (build, row, offer) => {
  expect(providerOffer(row, build)).toEqual(offer);
});

// The placeholder flag wins over a filled address; a blank or absent one gives no line at all.
test.each([
  ["anna@talinkora.test", false, "anna@talinkora.test"],
  ["t1@placeholder.test", true, "Почта не указана"],
  ["  ", false, null],
  [undefined, false, null],
])("the address %p (placeholder: %p) shows as %p", (email, placeholder, label) => {
  expect(accountEmailLabel(email, placeholder)).toBe(label);
});

test("the linking page is told where to return", () => {
  // Both trailing slashes of the origin collapse into one, and the return path is the default.
  expect(buildLinkUrl("https://api.test//", "google", "https://app.test:8081")).toBe(
    "https://api.test/auth/google?link=1&returnOrigin=https%3A%2F%2Fapp.test%3A8081&returnTo=%2Faccount",
  );
});

// A filled `linked` beats `linkError`, while an empty one is passed over. An unknown provider or
// code still gets a general text.
test.each([
  ["?linked=google&linkError=conflict", "success", "Google привязан к аккаунту."],
  ["?linked=new", "success", "Неизвестный способ входа привязан к аккаунту."],
  ["?linked=&linkError=session", "error", "Сессия истекла — войдите заново и повторите привязку."],
  ["?linkError=cancelled", "error", "Не удалось привязать способ входа. Попробуйте ещё раз."],
])("a return with %s says %s: %s", (search, kind, text) => {
  expect(linkNotice(readLinkQuery(search))).toEqual({ kind, text });
});

test("an ordinary visit says nothing", () => {
  expect(linkNotice(readLinkQuery(""))).toBeNull();
});

// Anything but an ApiError reads as no connection. For 401 and 503 the status text goes before the
// server's message; 429 and 409 have none, so the message is used, or the general text when that
// is empty.
test.each([
  [new TypeError("Network request failed"), "Нет соединения с сервером."],
  [new ApiError(401, "Unauthorized", null), "Сессия закончилась. Войдите снова."],
  [new ApiError(503, "Bad gateway", null), "Сервер временно недоступен. Попробуйте позже."],
  [new ApiError(429, "Подождите час", null), "Подождите час"],
  [new ApiError(409, "", null), "Не удалось выполнить действие."],
])("%p is worded as %s", (error, text) => {
  expect(describeIdentitiesError(error)).toBe(text);
});
