import { useGroupCalls } from "../group-call-context";

import { ErrorToast } from "@/calls/ui/error-toast";

/** Why the member is in no group call, unless the call's own screen tells it. It goes by itself. */
export function GroupCallErrorToast() {
  const calls = useGroupCalls();
  if (calls?.state.phase !== "ended" || calls.screenVisible || !calls.state.error) return null;
  return <ErrorToast text={calls.state.error} />;
}
