import type { GroupCallCore } from "./group-call-core";
import type { SeatRequests } from "./seat-requests";

/** The operation that leaves the call, also one that is being joined. Done when the server knows; it never fails. */
export function createGroupCallLeaving(core: GroupCallCore, seats: SeatRequests): () => Promise<void> {
  core.react(() => {
    const { phase } = core.view.get().state;
    if (phase !== "joining" && phase !== "active") core.setStay(null);
  });

  return async () => {
    const stay = core.stay();
    if (!stay) return;
    const { callId, member } = stay;
    core.dispatch({ type: "left" });
    if (callId !== null) await seats.giveBack(member, callId);
  };
}
