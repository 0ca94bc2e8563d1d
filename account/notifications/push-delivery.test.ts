/*
 * Pins which verdict wins when several things are wrong at once, how the hint is put together, and
 * when an answer counts as old. Each case names only what differs from `usual`, a registered phone
 * with both channels on and one app known to the server, so the named facts alone decide the
 * result.
 */
import {
  DELIVERY_FRESH_MS,
  describeDeviceDelivery,
  shouldRefreshDelivery,
  type DeliveryFacts,
} from "./push-delivery";

const on = { messages: "on", calls: "on" } as const;
const off = { messages: "off", calls: "off" } as const;
const nowhere = { app: 0, web: 0, telegram: 0, stale: 0, reachable: false };
const here = { ...nowhere, app: 1, reachable: true };
/**
 * Reachable, but through no phone: `app` stays 0, which keeps this apart from `here`.
 */
const elsewhere = { ...nowhere, web: 2, telegram: 1, stale: 1, reachable: true };
const usual: DeliveryFacts = { registration: "registered", channels: on, status: here, statusFailed: false };
const describeFacts = (facts: Partial<DeliveryFacts>) =>
  describeDeviceDelivery({ ...usual, ...facts }, "https://site.test/app");

// Some rows hold two obstacles to show which comes first: a missing permission beats channels that
// are off, and those beat a status that has not come. An "unknown" registration is fine while the
// server counts a phone, but a failed one is not.
test.each<[Partial<DeliveryFacts>, string, string]>([
  [{ registration: "no-permission", channels: off }, "no-permission", "settings"],
  [{ channels: off, status: null }, "channels-off", "settings"],
  [{ channels: { messages: "off", calls: "unknown" } }, "messages-channel-off", "messages-channel-settings"],
  [{ channels: { messages: "on", calls: "off" } }, "calls-channel-off", "calls-channel-settings"],
  [{ registration: "no-token", channels: { messages: "unknown", calls: "unknown" } }, "no-token", "none"],
  [{ status: null, statusFailed: true }, "unknown", "recheck"],
  [{ status: null }, "checking", "none"],
  [{}, "ok", "none"],
  [{ registration: "unknown" }, "ok", "none"],
  [{ status: elsewhere }, "unreachable", "retry"],
  [{ registration: "failed" }, "not-this-phone", "retry"],
  [{ registration: "failed", status: elsewhere }, "not-this-phone", "retry"],
  [{ registration: "failed", status: nowhere }, "unreachable", "retry"],
])("%j is %s and leads to %s", (facts, kind, action) => {
  // Compares kind and action only, so the wording can change without touching this table.
  expect(describeFacts(facts)).toMatchObject({ kind, action });
});

const press = "Нажмите «Зарегистрировать заново» — телефон отправит ключ доставки ещё раз.";
const inside =
  "Сообщения и звонки внутри Talinkora работают и без пушей — телефон просто не сообщит о них, пока приложение закрыто.";

test.each<[string, Partial<DeliveryFacts>, string[]]>([
  [
    "the places that notifications do reach",
    { status: elsewhere },
    [
      "Телефон отправил ключ доставки, но сервер пока не числит его живой точкой.",
      "Уведомления приходят в браузер и в Telegram, но не на этот телефон.",
      "Прежние подписки браузера сервер пометил мёртвыми: месяц без единого принятого пуша.",
    ],
  ],
  [
    "other phones",
    { registration: "failed" },
    [
      "Телефон получил ключ доставки, но отправить его на сервер не вышло — похоже, в тот момент не было связи.",
      "Уведомления приходят на другие ваши устройства, но не на этот телефон.",
    ],
  ],
  [
    "no place where there is none",
    { registration: "unknown", status: nowhere },
    ["Сервер не числит этот телефон точкой доставки: ключ доставки до него не дошёл."],
  ],
])("the hint names %s", (_what, facts, sentences) => {
  // Comparing the whole hint also catches a sentence too many, such as one about other places
  // where every count is 0. The advice to register and the closing remark end the hint in each
  // case.
  expect(describeFacts(facts).hint).toBe([...sentences, press, inside].join(" "));
});

test("a build that can't have notifications says where there is one that can", () => {
  expect(describeFacts({ registration: "no-token" }).hint).toContain("с сайта https://site.test/app — в тех");
});

test("an answer is fresh for a minute, except for who asks by hand", () => {
  // The age here is exactly 60 000 ms, the first at which an answer is old. One millisecond less
  // is still fresh.
  const question = { checkedAt: 1000, now: 1000 + DELIVERY_FRESH_MS };
  expect(shouldRefreshDelivery({ ...question, reason: "focus" })).toBe(true);
  expect(shouldRefreshDelivery({ ...question, now: question.now - 1, reason: "foreground" })).toBe(false);
  // The age is 0, so only the reason can make this true.
  expect(shouldRefreshDelivery({ ...question, now: 1000, reason: "manual" })).toBe(true);
  // Without an earlier answer there is no age to measure, and the question is asked even at time
  // 0.
  expect(shouldRefreshDelivery({ reason: "focus", checkedAt: null, now: 0 })).toBe(true);
});
