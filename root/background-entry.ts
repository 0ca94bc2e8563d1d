import { declineCallHeadlessTask, hangupCallHeadlessTask, keepTalkingHeadlessTask } from "@/calls/call-tasks";
import "@/calls/background-push-handler";
import { registerBackgroundTask } from "@/platform/background-tasks";

registerBackgroundTask("TalinkoraCallDecline", declineCallHeadlessTask);
registerBackgroundTask("TalinkoraCallHangup", hangupCallHeadlessTask);
registerBackgroundTask("TalinkoraCallTalk", keepTalkingHeadlessTask);
