import { useState } from "react";
import { StyleSheet, View } from "react-native";

import type { ChatMessage } from "../../records";
import { canOpenMessageMenuWhileRecording } from "../message-actions";
import type { RoomParts } from "../use-chat-room";
import { MessageList } from "./message-list";

import { SupportLink } from "@/services/support/ui/support-link";
import { partOf, useStore } from "@/shell/store";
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
  const conversation = useStore(room.conversation);
  const isEmpty = useStore(partOf(room.messages, ({ length }) => length === 0));
  const failure = useStore(room.failure);
  const loadingOlder = useStore(room.loadingOlder);
  const recording = useStore(composer.recording);
  // The placeholder stays until the messages are in their places. The first message ever has none before it.
  const [isShown, setIsShown] = useState(false);
  if (conversation && isEmpty && !isShown) setIsShown(true);
  // Written here, they stay the same while messages come and go: given new ones, the list works through everything.
  const loadOlder = () => void room.loadOlder();
  const showMessages = () => setIsShown(true);

  if (!conversation && failure) {
    return (
      <LoadFailure {...failure} onRetry={() => void room.load()}>
        <SupportLink from="chat" />
      </LoadFailure>
    );
  }
  return (
    <View style={styles.fill}>
      {conversation && isEmpty ? <EmptyRoom /> : null}
      {conversation && !isEmpty ? (
        <MessageList
          messages={room.messages}
          loadingOlder={loadingOlder}
          onOldestNear={loadOlder}
          onReadingBack={room.setReadingBack}
          onPlaced={showMessages}
          viewerId={viewerId}
          showAuthor={conversation.kind !== "direct"}
          onLongPress={canOpenMessageMenuWhileRecording(recording) ? onOpenMenu : undefined}
          onReactionPress={commands.react}
        />
      ) : null}
      {isShown ? null : (
        <View style={[StyleSheet.absoluteFill, styles.placeholder]}>
          <MessagesSkeleton />
        </View>
      )}
    </View>
  );
}

function EmptyRoom() {
  const { colors } = useTheme();
  return (
    <View style={styles.empty}>
      <CentredText style={[styles.emptyText, { color: colors.text1 }]}>
        Сообщений пока нет. Напишите первым.
      </CentredText>
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  placeholder: { pointerEvents: "none" },
  empty: { flex: 1, justifyContent: "flex-end", padding: 24 },
  emptyText: { fontFamily: fonts.body, fontSize: 15, lineHeight: 22 },
});
