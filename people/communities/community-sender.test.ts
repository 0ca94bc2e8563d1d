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

const lost = new TypeError("no line");

test.each([
  ["is founded though the answer was lost", lost, [founded], founded],
  ["is not, though an older one is called alike", lost, [], null],
  ["that was refused is not", new ApiError(400, "Название", null), [founded], null],
])("a community %s", async (_case, failure, arrived, found) => {
  const memberships = [{ ...founded, id: "older" }];
  const send = createCommunitySender({
    async create() {
      memberships.push(...arrived);
      throw failure;
    },
    mine: async (): Promise<MyCommunities> => ({ memberships, pending: [] }),
  });
  const sending = send(request);
  await (found ? expect(sending).resolves.toBe(found) : expect(sending).rejects.toBe(failure));
});

test("a community is not founded twice because the list was in trouble before", async () => {
  const memberships: CommunityMembership[] = [];
  const mine = jest.fn(async (): Promise<MyCommunities> => ({ memberships, pending: [] }));
  const create = jest.fn(async () => {
    memberships.push(founded);
    throw lost;
  });
  const trouble = new ApiError(503, "", null);
  mine.mockRejectedValueOnce(trouble).mockRejectedValueOnce(trouble);
  const send = createCommunitySender({ create, mine });
  await expect(send(request)).rejects.toBe(lost);
  await expect(send(request)).resolves.toBe(founded);
  expect(create).toHaveBeenCalledTimes(1);
});
