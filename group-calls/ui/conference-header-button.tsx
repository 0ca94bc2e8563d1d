import { router } from "expo-router";

import { CallIcon } from "@/calls/ui/call-icon";
import { RoomHeaderButton } from "@/calls/ui/room-header-button";
import type { ChatConversation } from "@/chat/records";
import { useTheme } from "@/shell/ui/use-theme";

/** Leads to the link by which others come into a conference. */
export function ConferenceHeaderButton({ conversation }: { conversation: ChatConversation | null }) {
  const { colors } = useTheme();
  if (!conversation?.isConference) return null;
  return (
    <RoomHeaderButton
      label="Ссылка конференции"
      hint="Срок ссылки, отправка и закрытие входа"
      onPress={() => router.navigate({ pathname: "/conference/[id]", params: { id: conversation.id } })}
    >
      <CallIcon name="link" color={colors.text0} size={24} />
    </RoomHeaderButton>
  );
}
