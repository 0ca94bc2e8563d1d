import { createUnionApi, describeUnionError, recommendationsQuery } from "./union-api";

import { ApiError, createApiClient } from "@/shell/api/api-client";

function answering(body: unknown) {
  const session = {
    getAccessToken: async () => "token",
    refresh: async () => ({ kind: "rejected" }) as const,
  };
  const fetchImpl = async () => ({ status: 200, text: async () => JSON.stringify(body) });
  return createUnionApi(createApiClient({ baseUrl: "https://api.test", session, fetchImpl }));
}

test("a member whose profile is left out of the answer has none", async () => {
  await expect(answering({}).profileState()).resolves.toMatchObject({ profile: null });
});

test("who may see a part is open where nothing is said, and never opened by a word that is new", async () => {
  const { profile } = await answering({ profile: { privacy: { city: "friends" } } }).profileState();
  expect(profile?.privacy).toEqual({
    photo: "everyone",
    age: "everyone",
    city: "hidden",
    contacts: "everyone",
  });
});

test("a compatibility beyond 100 is told as it came, not as none at all", async () => {
  const compatibility = { total: 104, breakdown: [{ criterion: "stage", score: 120, weight: 15 }] };
  const { items } = await answering({
    items: [{ user: { id: "anna" }, profile: {}, compatibility }],
  }).recommendations({});
  expect(items[0]?.compatibility).toEqual(compatibility);
});

test("a like without a readable date isn't lost", async () => {
  const like = {
    id: "like",
    status: "pending",
    direction: "incoming",
    user: { id: "ivan" },
    createdAt: null,
  };
  const { incoming } = await answering({ incoming: [like], outgoing: [] }).connectionRequests();
  expect(incoming).toMatchObject([{ id: "like", createdAt: "" }]);
});

test("an empty proposal is a failure: it would be saved over the member's own status", async () => {
  jest.spyOn(console, "warn").mockImplementation();
  await expect(answering({ text: "" }).generateText("status")).rejects.toThrow(ApiError);
});

test.each([
  [{ showAll: false, sort: "", radiusKm: null }, ""],
  [
    { intentions: ["family", "service"], verifiedOnly: true, page: 1, pageSize: 24 } as const,
    "?intentions=family&intentions=service&verifiedOnly=true&page=1&pageSize=24",
  ],
  [{ minScore: 0, radiusKm: NaN }, "?minScore=0"],
])("the filters %j ask %p", (filters, query) => {
  expect(recommendationsQuery(filters)).toBe(query);
});

test.each([
  [new TypeError("Network request failed"), "Нет соединения с сервером."],
  [new ApiError(0, "", undefined), "Нет соединения с сервером."],
  [new ApiError(403, "Forbidden", undefined), "Не вышло."],
  [new ApiError(409, "Ёмко: уже есть", undefined), "Ёмко: уже есть"],
  [new ApiError(503, "Ведутся работы", undefined), "Сервер временно недоступен. Попробуйте позже."],
])("%p is told as %p", (error, text) => {
  expect(describeUnionError(error, "Не вышло.")).toBe(text);
});
