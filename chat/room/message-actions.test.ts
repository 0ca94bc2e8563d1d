import type { ChatMessage } from "../records";
import { applyOptimisticReaction, messageActionFlags } from "./message-actions";

const own = { id: "m1", author: { id: "me" }, body: "текст" } as ChatMessage;

test.each<[string, Partial<ChatMessage>, string]>([
  ["an own text", {}, "reply copy edit delete"],
  ["an own photo", { body: "" }, "reply delete"],
  ["another's text", { author: { id: "friend", name: "" } }, "reply copy"],
  ["a deleted one", { deletedAt: "2024-03-01T10:00:00.000Z" }, ""],
  ["one on its way", { id: "pending:1" }, "copy edit delete"],
])("%s allows: %s", (_case, fields, allowed) => {
  const flags = Object.entries(messageActionFlags({ ...own, ...fields }, "me"));
  expect(flags.flatMap(([action, on]) => (on ? [action] : [])).join(" ")).toBe(allowed);
});

/** "🙏2*" stands for two members, the own choice among them. */
const read = (text: string) =>
  text.split(" ").flatMap((entry) => {
    const [, emoji, count] = /^(\D+)(\d)/u.exec(entry) ?? [];
    return emoji ? [{ emoji, count: Number(count), mine: entry.endsWith("*") }] : [];
  });

test.each([
  ["the first one", "", "🙏", "🙏1*"],
  ["joining others", "🔥1 🙏2", "🙏", "🔥1 🙏3*"],
  ["taking it back", "🔥2* 🙏2", "🔥", "🔥1 🙏2"],
  ["taking back the only one", "🔥1* 🙏2", "🔥", "🙏2"],
  ["moving to another", "🔥1* 🙏2", "🙏", "🙏3*"],
  ["moving to a new one", "🔥2* 🙏2", "👍", "🔥1 🙏2 👍1*"],
])("a reaction: %s", (_case, before, emoji, after) => {
  expect(applyOptimisticReaction(read(before), emoji)).toEqual(read(after));
});
