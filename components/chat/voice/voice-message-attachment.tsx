import { VoiceMessageErrorBoundary } from "./voice-message-error-boundary";
import { VoiceMessagePlayer } from "./voice-message-player";

import { useChatCalls } from "@/calls/call-context";
import type { ChatAttachment } from "@/chat/records";
import type { VoicePlace } from "@/chat/voice/voice-playback";
import { shouldInterruptForIncomingCall } from "@/chat/voice/voice-recording-rules";

type Props = {
  attachment: ChatAttachment;
  place: VoicePlace;
};

export function VoiceMessageAttachment({ attachment, place }: Props) {
  const calls = useChatCalls();
  const interrupted = calls !== null && shouldInterruptForIncomingCall(calls.state.phase);
  return (
    <VoiceMessageErrorBoundary key={attachment.id}>
      <VoiceMessagePlayer attachment={attachment} interrupted={interrupted} place={place} />
    </VoiceMessageErrorBoundary>
  );
}
