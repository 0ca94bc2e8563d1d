import { createStatusSender } from "./status-sender";

import { FormerMemberError } from "@/shell/api/api-client";

test("a status is never published in the name of who signs in meanwhile", async () => {
  const create = jest.fn(async () => undefined);
  const feed = () => Promise.reject(new FormerMemberError());
  const sender = createStatusSender({ create, feed }, { source: "test", unreadable: "" });
  await expect(sender.send({ text: "Море", media: null })).rejects.toBeInstanceOf(FormerMemberError);
  expect(create).not.toHaveBeenCalled();
});
