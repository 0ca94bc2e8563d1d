import type { ConnectionRequest } from "./records";
import { announceRemoved } from "./removed-candidates";
import type { UnionApi } from "./union-api";

import { confirmTap } from "@/shell/ui/haptics";

/** For the lists of requests. A deck may lie beneath them, opened before the news of a like. */
export async function answerRequest(
  unionApi: Pick<UnionApi, "respond">,
  { id, user }: Pick<ConnectionRequest, "id" | "user">,
  answer: "accept" | "decline",
): Promise<void> {
  if (answer === "accept") confirmTap();
  await unionApi.respond(id, answer);
  announceRemoved(user.id);
}
