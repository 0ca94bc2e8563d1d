/*
 * Counts how often a repost goes out when the first attempt fails, depending on whether it turns
 * up among the author's posts.
 */
import { fakePost } from "./fake-post";
import { repostOnce } from "./repost-once";

import { ApiError } from "@/shell/api/api-client";

const walk = fakePost({ id: "walk" });
const lost = new TypeError("Network request failed");

test.each([
  { name: "lost answer, arrived", failure: lost, arrived: true, sent: 1 },
  { name: "lost on the way there", failure: lost, arrived: false, sent: 2 },
  { name: "refused", failure: new ApiError(400, "daily_limit_reached", null), arrived: false, sent: 2 },
])("a repost tried again is made once: $name", async ({ name, failure, arrived, sent }) => {
  // Has the same source but is far older than the ten minutes allowed for clock differences, so it
  // can't pass for the new repost.
  const old = fakePost({ id: "old", repostOf: walk, createdAt: "2020-01-01T00:00:00.000Z" });
  const repost = fakePost({ id: "new", repostOf: walk, createdAt: new Date().toISOString() });
  const api = {
    repost: jest.fn().mockRejectedValueOnce(failure).mockResolvedValue(repost),
    author: jest.fn(async () => ({
      author: walk.author,
      total: 1,
      posts: arrived ? [repost, old] : [old],
      nextCursor: null,
    })),
  };
  // `name` stands in as the author's id, which keeps the cases apart in the map of doubtful
  // reposts that they share.
  if (!arrived) await expect(repostOnce(api, walk, name)).rejects.toBe(failure);
  await expect(repostOnce(api, walk, name)).resolves.toBe(repost);
  expect(api.repost).toHaveBeenCalledTimes(sent);
});
