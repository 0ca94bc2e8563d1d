import { useChatCalls } from "../call-context";
import { ErrorToast } from "./error-toast";

/** Why a call that the member wanted to place did not come about. It goes by itself. */
export function CallErrorToast() {
  const state = useChatCalls()?.state;
  return state?.phase === "idle" && state.error ? <ErrorToast text={state.error} /> : null;
}
