import {
  declineCallHeadlessTask,
  hangupCallHeadlessTask,
  keepTalkingHeadlessTask,
} from "@/calls/outside-app/call-tasks";
import "@/calls/outside-app/background-push-handler";
import { registerBackgroundTask } from "@/platform/background-tasks";

registerBackgroundTask("TalinkoraCallDecline", declineCallHeadlessTask);
registerBackgroundTask("TalinkoraCallHangup", hangupCallHeadlessTask);
registerBackgroundTask("TalinkoraCallTalk", keepTalkingHeadlessTask);
