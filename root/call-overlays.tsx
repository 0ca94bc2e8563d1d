import { useEffect, useState } from "react";

import { useChatCalls } from "@/calls/call-context";
import { CallErrorToast } from "@/calls/ui/call-error-toast";
import { FloatingCards } from "@/calls/ui/floating-card";
import { IncomingCallBanner } from "@/calls/ui/incoming-call-banner";
import { ReturnToCallBanner } from "@/calls/ui/return-to-call-banner";
import { useGroupCalls } from "@/group-calls/group-call-context";
import { GroupCallBanner } from "@/group-calls/ui/group-call-banner";
import { GroupCallErrorToast } from "@/group-calls/ui/group-call-error-toast";
import { subscribeToNativeCallEvents } from "@/platform/calls-native";
import { useSession } from "@/shell/session/session-context";
import { AlertHost } from "@/shell/ui/alert-host";
import { closeOverlays } from "@/shell/ui/open-overlays";
import { PressGuard } from "@/shell/ui/press-guard";

/** An answered call has its screen by then, or never gets one. */
const OPENING_LIMIT_MS = 10_000;
const nothing = () => undefined;

/**
 * What the member's calls show above every screen. Nothing that was open may lie above them: it closes, and news
 * comes back after the call.
 */
export function CallOverlays() {
  const signed = useSession().status === "signed";
  const onTop = useCallOnTop();
  const isOpening = useCallOpening();
  const phase = useChatCalls()?.state.phase;
  // Its screen takes a moment to open.
  const isConnecting = phase === "outgoing" || phase === "connecting";
  return (
    <>
      {signed ? (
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
        </>
      ) : null}
      <PressGuard onTop={onTop} />
      <AlertHost newsWaits={onTop !== false || isOpening || isConnecting} />
    </>
  );
}

/** Which call lies above everything else, be it ringing or on its own screen. */
function useCallOnTop(): string | false {
  const calls = useChatCalls();
  const groupCalls = useGroupCalls();
  const onTop =
    (calls?.state.phase === "incoming" && "ringing") ||
    (calls?.screenVisible && "call") ||
    (groupCalls?.screenVisible && "group call") ||
    false;
  useEffect(() => {
    if (onTop) closeOverlays();
  }, [onTop]);
  return onTop;
}

/** Answered outside the app, a call brings the app up before its own screen has opened. */
function useCallOpening(): boolean {
  const [answered, setAnswered] = useState<{ callId: string } | null>(null);
  useEffect(
    () =>
      subscribeToNativeCallEvents({
        onAnswer: (callId) => setAnswered({ callId }),
        onDecline: nothing,
        onEnd: nothing,
      }),
    [],
  );
  useEffect(() => {
    if (!answered) return;
    closeOverlays();
    const timer = setTimeout(() => setAnswered(null), OPENING_LIMIT_MS);
    return () => clearTimeout(timer);
  }, [answered]);
  return answered !== null;
}
