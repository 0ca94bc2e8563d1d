import { VoiceMessageErrorBoundary } from "./voice-message-error-boundary";
import { VoiceMessagePlayer } from "./voice-message-player";

import { useChatCalls } from "@/calls/call-context";
import type { ChatAttachment } from "@/chat/records";
import { shouldInterruptForIncomingCall } from "@/chat/voice-recording-rules";

type Props = {
  attachment: ChatAttachment;
  /** Where the voice stands in the conversation: the later, the greater. */
  order: number;
};

export function VoiceMessageAttachment({ attachment, order }: Props) {
  const calls = useChatCalls();
  const interrupted = calls !== null && shouldInterruptForIncomingCall(calls.state.phase);
  return (
    <VoiceMessageErrorBoundary key={attachment.id}>
      <VoiceMessagePlayer attachment={attachment} interrupted={interrupted} order={order} />
    </VoiceMessageErrorBoundary>
  );
}
