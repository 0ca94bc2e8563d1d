import { useEffect } from "react";

import { useGroupCalls } from "../group-call-context";
import { canStartGroupCall, groupCallButtonLabel } from "../room-call-rules";

import { RoomHeaderButton } from "@/calls/ui/room-header-button";
import type { ChatConversation } from "@/chat/records";
import { TabIcon } from "@/shell/ui/tab-icon";
import { useTheme } from "@/shell/ui/use-theme";

/** Starts the call of a group, or joins the one that runs there. */
export function GroupCallHeaderButton({ conversation }: { conversation: ChatConversation | null }) {
  const { colors } = useTheme();
  const calls = useGroupCalls();
  const watch = calls?.watchConversation;
  const conversationId = conversation?.id;
  // Every kind of room wants to know of its call: the strip shows it there, too.
  useEffect(() => {
    if (conversationId) watch?.(conversationId);
  }, [conversationId, watch]);

  if (!calls || !conversation || !canStartGroupCall(conversation)) return null;
  const { phase } = calls.state;
  const liveCall = calls.callInConversation(conversation.id);
  const { text, disabled } = groupCallButtonLabel(liveCall, phase);
  return (
    <RoomHeaderButton
      label={text}
      disabled={disabled}
      // Also when the conference's sheet has started the call, which closes with the press.
      busy={phase === "joining"}
      onPress={() => void calls.startOrJoin(conversation.id)}
    >
      <TabIcon name="people" color={liveCall ? colors.cyan : colors.text0} size={24} />
    </RoomHeaderButton>
  );
}
