import { usePathname } from "expo-router";

import { isScreenOf } from "@/calls/overlay-placement";
import { ReturnBar } from "@/components/calls/return-bar";
import { useGroupCalls } from "@/group-calls/group-call-context";
import { ownCallBanner } from "@/group-calls/group-call-view";

/** Leads back into the group call from every screen that doesn't do so itself. */
export function GroupCallBanner() {
  const pathname = usePathname();
  const calls = useGroupCalls();
  const call = calls?.state.phase === "active" && !calls.screenVisible ? calls.state.call : null;
  if (!call || isScreenOf(pathname, "chat", call.conversationId)) return null;
  const { title, action } = ownCallBanner(call);
  return (
    <ReturnBar
      spokenLabel={`${title}. ${action}`}
      title={title}
      action={action}
      section="group-call"
      callId={call.id}
    />
  );
}
