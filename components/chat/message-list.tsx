import { LegendList, type LegendListRef } from "@legendapp/list/react-native";
import { useEffect, useRef } from "react";
import { ActivityIndicator, StyleSheet, Text, View } from "react-native";

import { MessageBubble } from "./message-bubble";

import { formatChatDivider, isNewDay } from "@/chat/chat-formatting";
import type { ChatMessage } from "@/chat/records";
import { isPendingMessage, type RoomMessages } from "@/chat/room-messages";
import { fonts } from "@/shell/ui/theme";
import { useEachMinute } from "@/shell/use-each-minute";
import { useTheme } from "@/shell/ui/use-theme";

type RowContext = {
  viewerId: string;
  showAuthor: boolean;
  onLongPress?: (message: ChatMessage) => void;
  onReactionPress: (message: ChatMessage, emoji: string) => void;
};

type Props = RowContext & {
  messages: RoomMessages;
  loadingOlder: boolean;
  /** The oldest message comes into reach. */
  onOldestNear: () => void;
};

/** The newest message stands at the bottom and stays there, unless the member has scrolled up. */
export function MessageList({
  messages,
  loadingOlder,
  onOldestNear,
  viewerId,
  showAuthor,
  onLongPress,
  onReactionPress,
}: Props) {
  const { colors } = useTheme();
  const list = useRef<LegendListRef>(null);
  const newest = messages.at(-1);
  const sendingId = newest && isPendingMessage(newest) ? newest.id : null;

  // Whoever writes while reading further up wants to see the message go.
  useEffect(() => {
    if (sendingId) void list.current?.scrollToEnd({ animated: true });
  }, [sendingId]);

  const rowContext: RowContext = { viewerId, showAuthor, onLongPress, onReactionPress };
  return (
    <LegendList
      ref={list}
      data={messages}
      extraData={rowContext}
      keyExtractor={keyOf}
      renderItem={renderRow}
      estimatedItemSize={72}
      alignItemsAtEnd
      initialScrollAtEnd
      maintainScrollAtEnd
      maintainVisibleContentPosition
      onStartReached={onOldestNear}
      onStartReachedThreshold={0.4}
      keyboardShouldPersistTaps="handled"
      ListHeaderComponent={
        loadingOlder ? (
          <View role="progressbar" aria-label="Загружаем сообщения" style={styles.spinner}>
            <ActivityIndicator color={colors.text1} />
          </View>
        ) : null
      }
      ListFooterComponent={<View style={styles.end} />}
      style={styles.list}
    />
  );
}

const keyOf = ({ id }: ChatMessage) => id;

type RowProps = { item: ChatMessage; index: number; data: RoomMessages; extraData: RowContext };

/** The list draws a row again when its message, its place or the context has changed. */
function renderRow({ item, index, data, extraData: { viewerId, ...context } }: RowProps) {
  return (
    <View style={styles.row}>
      {isNewDay(data[index - 1], item) ? <DayDivider time={item.createdAt} /> : null}
      <MessageBubble message={item} mine={item.author.id === viewerId} {...context} />
    </View>
  );
}

function DayDivider({ time }: { time: string }) {
  const { colors } = useTheme();
  const day = useEachMinute(() => formatChatDivider(time));
  return (
    <Text style={[styles.day, { color: colors.text1, backgroundColor: colors.bg1 }]} role="heading">
      {day}
    </Text>
  );
}

const styles = StyleSheet.create({
  list: { flex: 1 },
  end: { height: 6 },
  spinner: { padding: 16 },
  row: { paddingHorizontal: 12, paddingVertical: 4 },
  day: {
    alignSelf: "center",
    marginTop: 8,
    marginBottom: 12,
    paddingHorizontal: 12,
    paddingVertical: 4,
    borderRadius: 12,
    overflow: "hidden",
    fontFamily: fonts.bodySemiBold,
    fontSize: 12,
    lineHeight: 16,
  },
});
