import { ErrorToast } from "./error-toast";

import { useChatCalls } from "@/calls/call-context";

/** Why a call that the member wanted to place did not come about. It goes by itself. */
export function CallErrorToast() {
  const state = useChatCalls()?.state;
  return state?.phase === "idle" && state.error ? <ErrorToast text={state.error} /> : null;
}
