import { StyleSheet, View } from "react-native";

import type { ChatConversation } from "../../records";
import type { ChatRoom } from "../chat-room";

import { showCallButtons } from "@/calls/room-call-rules";
import { CallHeaderButtons } from "@/calls/ui/call-header-buttons";
import { canStartGroupCall } from "@/group-calls/room-call-rules";
import { ConferenceHeaderButton } from "@/group-calls/ui/conference-header-button";
import { GroupCallHeaderButton } from "@/group-calls/ui/group-call-header-button";
import { useStore } from "@/shell/store";
import { hitTarget } from "@/shell/ui/theme";

/** How members of a conversation get to talk. */
export function RoomHeaderButtons({ room }: { room: ChatRoom }) {
  const conversation = useStore(room.conversation);
  return (
    <View style={styles.row}>
      <CallHeaderButtons conversation={conversation} />
      <GroupCallHeaderButton conversation={conversation} />
      <ConferenceHeaderButton conversation={conversation} />
    </View>
  );
}

/** The room that they take from the title. */
export function headerButtonsWidth(conversation: ChatConversation): number {
  const buttons =
    (showCallButtons(conversation) ? 2 : 0) +
    (canStartGroupCall(conversation) ? 1 : 0) +
    (conversation.isConference ? 1 : 0);
  return buttons * hitTarget;
}

const styles = StyleSheet.create({ row: { flexDirection: "row" } });
