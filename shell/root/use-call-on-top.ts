import { useChatCalls } from "@/calls/call-context";
import { useGroupCalls } from "@/group-calls/group-call-context";

/** Which call lies above everything else, be it ringing or on its own screen. */
export function useCallOnTop(): string | false {
  const calls = useChatCalls();
  const groupCalls = useGroupCalls();
  return (
    (calls?.state.phase === "incoming" && "ringing") ||
    (calls?.screenVisible && "call") ||
    (groupCalls?.screenVisible && "group call") ||
    false
  );
}
