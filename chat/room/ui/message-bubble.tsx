import type { ReactNode } from "react";
import {
  StyleSheet,
  Text,
  View,
  type NativeSyntheticEvent,
  type StyleProp,
  type ViewStyle,
} from "react-native";

import type { ChatMessage, ChatReaction, ChatReplyQuote } from "../../records";
import { messageA11yLabel, messageMeta, messageTime, quotedText } from "../message-texts";
import { isPendingMessage } from "../room-messages";
import { isPicture, MessageAttachments, PICTURE_WIDTH } from "./message-attachments";
import { bubblePadding, MessageText } from "./message-text";

import { isGroupCallCard } from "@/group-calls/group-call-card";
import { PressArea } from "@/shell/ui/press-area";
import { fonts, radius, ripple } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";
import { useEachMinute } from "@/shell/use-each-minute";

type Props = {
  message: ChatMessage;
  mine: boolean;
  /** The author's name stands above the messages of others. */
  showAuthor: boolean;
  /** A copy outside the room, only to be looked at. */
  still?: boolean;
  style?: StyleProp<ViewStyle>;
  /** Stands above the bubble. */
  above?: ReactNode;
  onLongPress?: (message: ChatMessage) => void;
  onReactionPress?: (message: ChatMessage, emoji: string) => void;
};

export function MessageBubble({
  message,
  mine,
  showAuthor,
  still = false,
  style,
  above,
  onLongPress,
  onReactionPress,
}: Props) {
  const { colors } = useTheme();
  // The phone may have come to another time zone.
  const time = useEachMinute(() => messageTime(message));
  const { author, replyTo, forwardedFrom, reactions, attachments, body } = message;
  const pending = isPendingMessage(message);
  const deleted = Boolean(message.deletedAt);
  const openMenu = onLongPress && !pending && !deleted ? () => onLongPress(message) : undefined;
  const toldByCard = attachments.some(isGroupCallCard);
  // A keyboard can't hold a message down.
  const byKeyboard = openMenu && {
    onKeyDown: ({ nativeEvent, target, currentTarget }: NativeSyntheticEvent<{ key: string }>) => {
      // What the message holds has keys of its own.
      if (nativeEvent.key === "Enter" && target === currentTarget) openMenu();
    },
  };

  return (
    <View style={[styles.row, mine && styles.mineRow, style]}>
      {above}
      <PressArea
        {...byKeyboard}
        role="group"
        aria-label={messageA11yLabel(message, mine, time)}
        delayLongPress={350}
        onLongPress={openMenu}
        android_ripple={openMenu && ripple(colors.glassBorder)}
        accessibilityActions={openMenu && [{ name: "longpress", label: "Действия с сообщением" }]}
        onAccessibilityAction={openMenu}
        style={[
          styles.bubble,
          pending && styles.pending,
          mine
            ? [styles.mine, { backgroundColor: colors.bg2, borderColor: colors.bg2 }]
            : [
                styles.other,
                { backgroundColor: still ? colors.bg1 : colors.glass, borderColor: colors.glassBorder },
              ],
          !deleted && attachments.some(isPicture) && styles.asWideAsPicture,
        ]}
      >
        {showAuthor && !mine ? (
          <Text numberOfLines={1} style={[styles.author, { color: colors.violet }]}>
            {author.name}
          </Text>
        ) : null}
        {forwardedFrom ? (
          <Text style={[styles.forwarded, { color: colors.text1 }]}>Переслано · {forwardedFrom}</Text>
        ) : null}
        {replyTo && !deleted ? <ReplyQuote quote={replyTo} /> : null}
        {deleted || attachments.length === 0 ? null : <MessageAttachments message={message} still={still} />}
        <MessageText
          text={deleted ? "Сообщение удалено" : toldByCard ? "" : body}
          deleted={deleted}
          meta={messageMeta(message, mine, time)}
        />
      </PressArea>
      {reactions.length > 0 && !deleted && !still ? (
        <View style={[styles.reactions, mine && styles.mineReactions]}>
          {reactions.map((reaction) => (
            <ReactionChip
              key={reaction.emoji}
              reaction={reaction}
              onPress={onReactionPress && (() => onReactionPress(message, reaction.emoji))}
            />
          ))}
        </View>
      ) : null}
    </View>
  );
}

function ReplyQuote({ quote }: { quote: ChatReplyQuote }) {
  const { colors } = useTheme();
  const quoted = quotedText(quote);
  return (
    <View style={[styles.quote, { borderStartColor: colors.magenta }]}>
      <Text numberOfLines={1} style={[styles.quoteAuthor, { color: colors.text0 }]}>
        {quote.authorName}
      </Text>
      {quoted ? (
        <Text numberOfLines={1} style={[styles.quoteBody, { color: colors.text1 }]}>
          {quoted}
        </Text>
      ) : null}
    </View>
  );
}

function ReactionChip({ reaction, onPress }: { reaction: ChatReaction; onPress?: () => void }) {
  const { colors } = useTheme();
  const { emoji, count, mine } = reaction;
  return (
    <PressArea
      role="button"
      aria-label={`Реакция ${emoji}, ${count}`}
      aria-selected={mine}
      disabled={!onPress}
      hitSlop={{ top: 12, bottom: 12, left: 8, right: 8 }}
      onPress={onPress}
      android_ripple={ripple(colors.glassBorder)}
      style={[
        styles.reaction,
        { backgroundColor: colors.bg1, borderColor: mine ? colors.magenta : colors.glassBorder },
      ]}
    >
      <Text style={[styles.reactionLabel, { color: colors.text0 }]}>
        {emoji} {count}
      </Text>
    </PressArea>
  );
}

const styles = StyleSheet.create({
  row: { alignItems: "flex-start", gap: 4 },
  mineRow: { alignItems: "flex-end" },
  pending: { opacity: 0.6 },
  bubble: {
    maxWidth: "84%",
    gap: 4,
    ...bubblePadding,
    borderWidth: 1,
    borderRadius: radius.md,
    overflow: "hidden",
  },
  // A caption wraps under its picture: a wider bubble would have an empty strip beside it.
  asWideAsPicture: { width: PICTURE_WIDTH + 2 * (bubblePadding.paddingHorizontal + 1) },
  mine: { borderBottomEndRadius: 4 },
  other: { borderBottomStartRadius: 4 },
  author: { fontFamily: fonts.bodyBold, fontSize: 13, lineHeight: 18 },
  forwarded: { fontFamily: fonts.bodyMedium, fontSize: 12, lineHeight: 17 },
  quote: { paddingStart: 8, borderStartWidth: 3 },
  quoteAuthor: { fontFamily: fonts.bodySemiBold, fontSize: 13, lineHeight: 18 },
  quoteBody: { fontFamily: fonts.body, fontSize: 13, lineHeight: 18 },
  reactions: { maxWidth: "84%", flexDirection: "row", flexWrap: "wrap", gap: 6, marginBottom: 4 },
  mineReactions: { justifyContent: "flex-end" },
  reaction: {
    paddingHorizontal: 9,
    paddingVertical: 3,
    borderWidth: 1,
    borderRadius: 14,
    overflow: "hidden",
  },
  reactionLabel: { fontFamily: fonts.bodySemiBold, fontSize: 13, lineHeight: 20 },
});
