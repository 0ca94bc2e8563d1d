import { LegendList, type LegendListRef, useSyncLayout } from "@legendapp/list/react-native";
import { useEffect, useLayoutEffect, useRef, useState } from "react";
import { ActivityIndicator, StyleSheet, Text, View } from "react-native";

import { formatChatDivider, isNewDay } from "../../chat-formatting";
import type { ChatMessage } from "../../records";
import { latestVoiceId, messagesKeptForVoice } from "../../voice/voice-playback";
import { isPendingMessage, type RoomMessages } from "../room-messages";
import { MessageBubble } from "./message-bubble";
import { useLowerEdge } from "./use-lower-edge";

import { partOf, type ReadableStore, useStore } from "@/shell/store";
import { RowBoundary } from "@/shell/ui/row-boundary";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";
import { useEachMinute } from "@/shell/use-each-minute";

type RowContext = {
  /**
   * The messages as they are now. The list works through everything whenever it is given something new, so it is
   * told only when messages come or go; a message that changed reaches its row from here, and no other row.
   */
  messages: ReadableStore<RoomMessages>;
  viewerId: string;
  showAuthor: boolean;
  onLongPress?: (message: ChatMessage) => void;
  onReactionPress: (message: ChatMessage, emoji: string) => void;
};

type Props = RowContext & {
  loadingOlder: boolean;
  /** The oldest message comes into reach. */
  onOldestNear: () => void;
  /** The member has left the newest messages, or come back to them. */
  onReadingBack: (isReadingBack: boolean) => void;
  /** The list has found its end; it shows nothing before. */
  onPlaced: () => void;
};

/** The newest message stands at the bottom and stays there, unless the member has scrolled up. */
export function MessageList({
  messages,
  loadingOlder,
  onOldestNear,
  onReadingBack,
  onPlaced,
  viewerId,
  showAuthor,
  onLongPress,
  onReactionPress,
}: Props) {
  const { colors } = useTheme();
  const list = useRef<LegendListRef>(null);
  const holdLowerEdge = useLowerEdge(list);
  const voiceId = useStore(latestVoiceId);
  const current = useStore(messages);
  const [listed, setListed] = useState(current);
  if (!isSameOrder(listed, current)) setListed(current);
  const newest = current.at(-1);
  const sendingId = newest && isPendingMessage(newest) ? newest.id : null;

  // Whoever writes while reading further up wants to see the message go. A long animated way would end short of it.
  useEffect(() => {
    if (sendingId) void list.current?.scrollToEnd({ animated: false });
  }, [sendingId]);

  useEffect(
    () => list.current?.getState().listen("isNearEnd", (isNearEnd) => onReadingBack(!isNearEnd)),
    [onReadingBack],
  );

  const rowContext: RowContext = { messages, viewerId, showAuthor, onLongPress, onReactionPress };
  return (
    <LegendList
      ref={list}
      onLayout={holdLowerEdge}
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
      onLoad={onPlaced}
      style={styles.list}
    />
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
  const previous = data[index - 1];
  const startsDay = isNewDay(previous, item);
  const goesOn = !startsDay && previous?.author.id === item.author.id;
  return <Row listed={item} index={index} startsDay={startsDay} goesOn={goesOn} {...extraData} />;
}

type RowProps = RowContext & {
  listed: ChatMessage;
  index: number;
  startsDay: boolean;
  /** The message above is by the same author. */
  goesOn: boolean;
};

function Row({
  listed,
  index,
  startsDay,
  goesOn,
  messages,
  viewerId,
  showAuthor,
  onLongPress,
  onReactionPress,
}: RowProps) {
  const message = useStore(partOf(messages, (current) => asItIsNow(listed, current[index])));

  // It may have grown: the list makes room for it before anyone sees it.
  const measure = useSyncLayout();
  useLayoutEffect(measure, [measure, message]);

  return (
    <RowBoundary of={message}>
      <MessageBubble
        message={message}
        mine={message.author.id === viewerId}
        showAuthor={showAuthor}
        above={startsDay ? <DayDivider time={message.createdAt} /> : null}
        onLongPress={onLongPress}
        onReactionPress={onReactionPress}
        style={[styles.row, goesOn && styles.goesOn]}
      />
    </RowBoundary>
  );
}

function asItIsNow(listed: ChatMessage, atItsPlace: ChatMessage | undefined): ChatMessage {
  return atItsPlace?.id === listed.id ? atItsPlace : listed;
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
  end: { height: 10 },
  spinner: { padding: 16 },
  row: { paddingHorizontal: 12, paddingTop: 8 },
  goesOn: { paddingTop: 2 },
  day: {
    alignSelf: "center",
    marginTop: 4,
    marginBottom: 8,
    paddingHorizontal: 12,
    paddingVertical: 4,
    borderRadius: 12,
    overflow: "hidden",
    fontFamily: fonts.bodySemiBold,
    fontSize: 12,
    lineHeight: 16,
  },
});
