import { declineCallHeadlessTask, hangupCallHeadlessTask } from "@/calls/call-tasks";
import "@/calls/background-push-handler";
import { registerBackgroundTask } from "@/platform/background-tasks";

registerBackgroundTask("TalinkoraCallDecline", declineCallHeadlessTask);
registerBackgroundTask("TalinkoraCallHangup", hangupCallHeadlessTask);
