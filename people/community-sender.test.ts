import type { CommunityMembership, MyCommunities } from "./communities-api";
import { buildCreateCommunityRequest, emptyCommunityDraft } from "./community-draft";
import { createCommunitySender } from "./community-sender";

import { ApiError } from "@/shell/api/api-client";

const request = buildCreateCommunityRequest({ ...emptyCommunityDraft(), name: "Минская ятра" });
const founded: CommunityMembership = {
  id: "1",
  name: "Минская ятра",
  kind: "yatra",
  city: null,
  role: "owner",
  isPrimary: false,
  isVerified: false,
};

test.each([
  ["whose answer was lost isn't sent again", new TypeError("no line"), [founded], 1],
  ["that never arrived is sent again", new TypeError("no line"), [], 2],
  ["that was refused is sent again", new ApiError(400, "Название", null), [founded], 2],
])("a community %s", async (_case, failure, memberships, sent) => {
  const create = jest.fn(async () => ({ name: request.name }));
  create.mockRejectedValueOnce(failure);
  const send = createCommunitySender({
    create,
    mine: async (): Promise<MyCommunities> => ({ memberships, pending: [] }),
  });
  await expect(send(request)).rejects.toBe(failure);
  expect(await send(request)).toMatchObject({ name: "Минская ятра" });
  expect(create).toHaveBeenCalledTimes(sent);
});
