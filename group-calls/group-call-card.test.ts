import { fakeGroupCall } from "./fake-group-call";
import { groupCallCardView, isGroupCallCard, type GroupCallCardContext } from "./group-call-card";

import type { ChatAttachment } from "@/chat/records";

const card: ChatAttachment = {
  id: "a1",
  kind: "call",
  url: null,
  previewUrl: null,
  sourceService: "chat-group-call",
  sourceId: "call",
};
const live = fakeGroupCall(["anna", "boris"]);
const other = fakeGroupCall(["anna"], { id: "other" });
const full = fakeGroupCall(["anna", "boris", "vera", "gleb"]);
const nothing: GroupCallCardContext = { live: null, own: null, selfId: "self", phase: "idle" };

test.each<[string, Partial<ChatAttachment>, Partial<GroupCallCardContext>, string[]]>([
  ["is over after no second", { durationSec: 0 }, { live, own: live }, ["Звонок завершён"]],
  ["is over", { durationSec: 60, subtitle: "1 минута" }, {}, ["Звонок завершён", "1 минута"]],
  ["is the member's own, full or not", {}, { own: full, live: full }, ["Звонок начался", "4 из 4", "return"]],
  ["has been followed by another", {}, { live: other }, ["Звонок завершён"]],
  ["is not known to run", {}, {}, ["Звонок начался"]],
  ["can be joined", {}, { live }, ["Звонок начался", "2 из 4", "join"]],
  ["is full", {}, { live: full }, ["Звонок начался", "4 из 4", "blocked"]],
  ["runs while the member is in another", {}, { live, own: other }, ["Звонок начался", "2 из 4", "blocked"]],
])("the card of a call that %s", (_, attachment, context, shown) => {
  const {
    title,
    detail,
    live: runs,
    action,
  } = groupCallCardView({ ...card, ...attachment }, { ...nothing, ...context });
  const button = action && (action.blocked ? "blocked" : action.kind);
  expect([title, detail, button].filter(Boolean)).toEqual(shown);
  expect(runs).toBe(title === "Звонок начался");
});

test("only the server's own cards lead into calls", () => {
  expect(isGroupCallCard(card)).toBe(true);
  expect(isGroupCallCard({ ...card, sourceService: "chat" })).toBe(false);
  expect(isGroupCallCard({ ...card, sourceId: "" })).toBe(false);
});
