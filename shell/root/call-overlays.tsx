import { useEffect } from "react";

import { useCallOnTop } from "./use-call-on-top";

import { CallErrorToast } from "@/components/calls/call-error-toast";
import { FloatingCards } from "@/components/calls/floating-card";
import { IncomingCallBanner } from "@/components/calls/incoming-call-banner";
import { ReturnToCallBanner } from "@/components/calls/return-to-call-banner";
import { GroupCallBanner } from "@/components/group-calls/group-call-banner";
import { GroupCallErrorToast } from "@/components/group-calls/group-call-error-toast";
import { subscribeToNativeCallEvents } from "@/platform/calls-native";
import { useSession } from "@/shell/session/session-context";
import { closeOverlays } from "@/shell/ui/open-overlays";
import { PressGuard } from "@/shell/ui/press-guard";

const nothing = () => undefined;

/** What the member's calls show above every screen. */
export function CallOverlays() {
  const signed = useSession().status === "signed";
  const onTop = useRoomForCalls();
  if (!signed) return null;
  return (
    <>
      <FloatingCards edge="top">
        <IncomingCallBanner />
        <ReturnToCallBanner />
        <GroupCallBanner />
      </FloatingCards>
      <FloatingCards edge="bottom">
        <CallErrorToast />
        <GroupCallErrorToast />
      </FloatingCards>
      <PressGuard onTop={onTop} />
    </>
  );
}

/** Nothing that was open may lie above a call, be it ringing or on its own screen. Gives which of them it is. */
function useRoomForCalls(): string | false {
  const onTop = useCallOnTop();
  useEffect(() => {
    if (onTop) closeOverlays();
  }, [onTop]);
  // Answered outside the app, the call brings the app up before its own screen has opened.
  useEffect(
    () => subscribeToNativeCallEvents({ onAnswer: closeOverlays, onDecline: nothing, onEnd: nothing }),
    [],
  );
  return onTop;
}
