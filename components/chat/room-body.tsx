import { StyleSheet, View } from "react-native";

import { MessageList } from "./message-list";

import { canOpenMessageMenuWhileRecording } from "@/chat/message-actions";
import type { ChatMessage } from "@/chat/records";
import type { RoomParts } from "@/chat/room/use-chat-room";
import { SupportLink } from "@/components/support/support-link";
import { useStore } from "@/shell/store";
import { CentredText } from "@/shell/ui/centred-text";
import { LoadFailure } from "@/shell/ui/load-failure";
import { MessagesSkeleton } from "@/shell/ui/skeletons";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

type Props = Pick<RoomParts, "room" | "composer" | "commands" | "viewerId"> & {
  onOpenMenu: (message: ChatMessage) => void;
};

/** The messages, or what stands in their place. */
export function RoomBody({ room, composer, commands, viewerId, onOpenMenu }: Props) {
  const { colors } = useTheme();
  const conversation = useStore(room.conversation);
  const messages = useStore(room.messages);
  const failure = useStore(room.failure);
  const loadingOlder = useStore(room.loadingOlder);
  const recording = useStore(composer.recording);

  if (!conversation) {
    if (!failure) return <MessagesSkeleton />;
    return (
      <LoadFailure {...failure} onRetry={() => void room.load()}>
        <SupportLink from="chat" />
      </LoadFailure>
    );
  }
  if (messages.length === 0) {
    return (
      <View style={styles.empty}>
        <CentredText style={[styles.emptyText, { color: colors.text1 }]}>
          Сообщений пока нет. Напишите первым.
        </CentredText>
      </View>
    );
  }
  return (
    <MessageList
      messages={messages}
      loadingOlder={loadingOlder}
      onOldestNear={() => void room.loadOlder()}
      viewerId={viewerId}
      showAuthor={conversation.kind !== "direct"}
      onLongPress={canOpenMessageMenuWhileRecording(recording) ? onOpenMenu : undefined}
      onReactionPress={commands.react}
    />
  );
}

const styles = StyleSheet.create({
  empty: { flex: 1, justifyContent: "flex-end", padding: 24 },
  emptyText: { fontFamily: fonts.body, fontSize: 15, lineHeight: 22 },
});
