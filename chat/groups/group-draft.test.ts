import type { ChannelCommunity } from "../records";
import {
  buildCreateRequest,
  defaultChannelCommunityId,
  emptyGroupDraft,
  existingChannelsHint,
  filterPeople,
  findNameCollision,
  inactiveCommunityNote,
  shouldCheckNameCollision,
  validateGroupDraft,
  type GroupDraft,
} from "./group-draft";

const draft = (fields: Partial<GroupDraft>): GroupDraft => ({ ...emptyGroupDraft(), ...fields });

test.each([
  [draft({ title: "  " }), "У группы должно быть название"],
  [draft({ mode: "channel" }), "У канала должно быть название"],
  [draft({ mode: "channel", title: "Ятра" }), "Выберите общину"],
  [draft({ title: "Ятра" }), null],
])("form %#", (form, error) => {
  expect(validateGroupDraft(form)).toBe(error);
});

test("a group carries members, a channel its community and description", () => {
  const form = draft({ title: ` ${"я".repeat(90)}`, description: " ", memberIds: ["u1"] });
  expect(buildCreateRequest(form)).toEqual({ kind: "group", title: "я".repeat(80), memberIds: ["u1"] });
  expect(buildCreateRequest({ ...form, mode: "channel", title: "Ятра", communityId: "1" })).toEqual({
    kind: "channel",
    title: "Ятра",
    communityId: "1",
  });
});

test("communities on offer", () => {
  const communities: ChannelCommunity[] = [
    { community: { id: "1", name: "Минск", status: "pending" }, channels: [] },
    { community: { id: "2", name: "Брест", status: "active" }, channels: [{ title: "А" }, { title: "Б" }] },
  ];
  expect(defaultChannelCommunityId(communities)).toBe("2");
  expect(defaultChannelCommunityId(communities.slice(0, 1))).toBe("");
  expect(inactiveCommunityNote(communities)).not.toBeNull();
  expect(inactiveCommunityNote(communities.slice(1))).toBeNull();
  expect(existingChannelsHint(communities, "1")).toBeNull();
  expect(existingChannelsHint(communities, "2")).toBe(
    "В этой общине уже есть канал: «А», «Б». Второй такой же обычно не нужен.",
  );
});

test("names are compared by Russian rules", () => {
  const items = [{ name: "Минская ятра 2" }, { name: " ЁЛКА " }];
  expect(findNameCollision(items, "ёлка ")).toBe(" ЁЛКА ");
  expect(findNameCollision(items, "Минская ятра")).toBeNull();
  expect(filterPeople(items, " ёл")).toEqual([items[1]]);
  expect(filterPeople(items, " ")).toEqual(items);
  expect(shouldCheckNameCollision(draft({ title: "Ёлка" }))).toBe(true);
  expect(shouldCheckNameCollision(draft({ title: "Ёлка", communityId: "1" }))).toBe(false);
});
