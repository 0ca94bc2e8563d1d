import type { ChatAttachment } from "../../records";
import type { VoicePlace } from "../voice-playback";
import { shouldInterruptForIncomingCall } from "../voice-recording-rules";
import { VoiceMessageErrorBoundary } from "./voice-message-error-boundary";
import { VoiceMessagePlayer } from "./voice-message-player";

import { useChatCalls } from "@/calls/call-context";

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
