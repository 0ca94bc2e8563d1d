import { parseCallPush } from "./call-push";
import { handleCallEndedPush, handleIncomingCallPush } from "./ringing";

import { handleBackgroundPushes, type PushMessage } from "@/platform/push-messaging";

/** Notifications are shown by the system; only calls need the app. */
export async function backgroundCallPushHandler(message: PushMessage): Promise<void> {
  const push = parseCallPush(message.data);
  if (push?.type === "call.incoming") await handleIncomingCallPush(push);
  if (push?.type === "call.ended") await handleCallEndedPush(push);
}

handleBackgroundPushes(backgroundCallPushHandler);
