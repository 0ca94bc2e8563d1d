import type { CommunityMembership } from "./communities-api";
import { communityContext, membershipMeta } from "./community-labels";
import { communityRoute, sortMemberships } from "./community-memberships";

const community = (part: Partial<CommunityMembership>): CommunityMembership => ({
  id: "c",
  name: "Ятра",
  kind: "yatra",
  city: null,
  isVerified: false,
  role: "member",
  isPrimary: false,
  ...part,
});

test("the primary community comes first, the others by the Russian alphabet", () => {
  const names = ["Ёлка", "Ятра", "Жемчуг", "Ашрам"];
  const list = names.map((name) => community({ name, isPrimary: name === "Ятра" }));
  expect(sortMemberships(list).map(({ name }) => name)).toEqual(["Ятра", "Ашрам", "Ёлка", "Жемчуг"]);
  expect(list.map(({ name }) => name)).toEqual(names);
});

test.each<[Partial<CommunityMembership>, string]>([
  [{}, "Ятра"],
  [{ kind: "farm", city: "Казань", role: "owner" }, "Ферма, го-шала · Казань · Владелец"],
  [{ kind: null, city: "" }, ""],
])("what is said of a community %j", (part, meta) => {
  expect(membershipMeta(community(part))).toBe(meta);
});

test("a link may tell of a kind that nobody knows, or of nothing", () => {
  expect(communityContext({ kind: "toString", city: "Минск" })).toBe("Минск");
  expect(communityContext({})).toBe("");
});

test("the way to a community is told in texts alone", () => {
  expect(communityRoute(community({ isVerified: true })).params).toEqual({
    id: "c",
    name: "Ятра",
    kind: "yatra",
    city: "",
    isVerified: "1",
  });
});
