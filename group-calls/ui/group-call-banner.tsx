import { usePathname } from "expo-router";

import { useGroupCalls } from "../group-call-context";
import { ownCallBanner } from "../group-call-view";

import { isScreenOf } from "@/calls/overlay-placement";
import { ReturnBar } from "@/calls/ui/return-bar";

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
