import { LegendList, type LegendListRef, useSyncLayout } from "@legendapp/list/react-native";
import { createContext, use, useEffect, useLayoutEffect, useRef, useState } from "react";
import { ActivityIndicator, StyleSheet, Text, View } from "react-native";

import { MessageBubble } from "./message-bubble";

import { formatChatDivider, isNewDay } from "@/chat/chat-formatting";
import type { ChatMessage } from "@/chat/records";
import { isPendingMessage, type RoomMessages } from "@/chat/room-messages";
import { latestVoiceId, messagesKeptForVoice } from "@/chat/voice/voice-playback";
import { useStore } from "@/shell/store";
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

/**
 * The messages as they are now. The list works through everything whenever it is given something new, so it is
 * told only when messages come or go; a message that changed reaches its row from here.
 */
const CurrentMessages = createContext<RoomMessages>([]);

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
  const voiceId = useStore(latestVoiceId);
  const [listed, setListed] = useState(messages);
  if (!isSameOrder(listed, messages)) setListed(messages);
  const newest = messages.at(-1);
  const sendingId = newest && isPendingMessage(newest) ? newest.id : null;

  // Whoever writes while reading further up wants to see the message go. A long animated way would end short of it.
  useEffect(() => {
    if (sendingId) void list.current?.scrollToEnd({ animated: false });
  }, [sendingId]);

  const rowContext: RowContext = { viewerId, showAuthor, onLongPress, onReactionPress };
  return (
    <CurrentMessages value={messages}>
      <LegendList
        ref={list}
        data={listed}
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
        alwaysRender={{ keys: messagesKeptForVoice(listed, voiceId) }}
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
    </CurrentMessages>
  );
}

const keyOf = ({ id }: ChatMessage) => id;

function isSameOrder(one: RoomMessages, other: RoomMessages): boolean {
  if (one === other) return true;
  return one.length === other.length && one.every(({ id }, index) => id === other[index]?.id);
}

type ListedRow = { item: ChatMessage; index: number; data: RoomMessages; extraData: RowContext };

/** The list draws a row again when its place or the context has changed. */
function renderRow({ item, index, data, extraData }: ListedRow) {
  return <Row listed={item} index={index} startsDay={isNewDay(data[index - 1], item)} {...extraData} />;
}

type RowProps = RowContext & { listed: ChatMessage; index: number; startsDay: boolean };

function Row({ listed, index, startsDay, viewerId, ...context }: RowProps) {
  const current = use(CurrentMessages)[index];
  const message = current?.id === listed.id ? current : listed;

  // It may have grown: the list makes room for it before anyone sees it.
  const measure = useSyncLayout();
  useLayoutEffect(measure, [measure, message]);

  return (
    <View style={styles.row}>
      {startsDay ? <DayDivider time={message.createdAt} /> : null}
      <MessageBubble message={message} mine={message.author.id === viewerId} {...context} />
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
