import type { ChatRoom } from "./chat-room";

import { isRefusal } from "@/shell/api/refusal";
import { LOOK_LIMIT_MS } from "@/shell/api/send-once";
import { settleWithin } from "@/shell/settle-within";

/** What the room shows of a change that failed, if need be after a load: the answer alone may have been lost. */
export async function shownAfterAll<Shown>(
  room: Pick<ChatRoom, "load">,
  error: unknown,
  shown: () => Shown,
): Promise<Shown> {
  if (!shown() && !isRefusal(error)) await settleWithin(room.load(), LOOK_LIMIT_MS);
  return shown();
}
