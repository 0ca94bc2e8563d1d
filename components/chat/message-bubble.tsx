import { Pressable, StyleSheet, Text, View } from "react-native";

import { ROOM_CALL_VIEWS } from "./room-call-views";
import { VoiceMessageAttachment } from "./voice/voice-message-attachment";

import { attachmentLabel } from "@/chat/chat-formatting";
import type { ChatAttachment, ChatMessage, ChatReaction, ChatReplyQuote } from "@/chat/records";
import { isPendingMessage } from "@/chat/room-messages";
import { isGroupCallCard } from "@/group-calls/group-call-card";
import { CachedImage } from "@/platform/image";
import { formatTime } from "@/shell/text/calendar";
import { fonts, radius, ripple } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

type Props = {
  message: ChatMessage;
  mine: boolean;
  /** The author's name stands above the messages of others. */
  showAuthor: boolean;
  onLongPress?: (message: ChatMessage) => void;
  onReactionPress?: (message: ChatMessage, emoji: string) => void;
};

export function MessageBubble({ message, mine, showAuthor, onLongPress, onReactionPress }: Props) {
  const { colors } = useTheme();
  const { author, replyTo, forwardedFrom, reactions } = message;
  const pending = isPendingMessage(message);
  const deleted = Boolean(message.deletedAt);
  const openMenu = onLongPress && !pending && !deleted ? () => onLongPress(message) : undefined;

  return (
    <View style={[styles.row, mine && styles.mineRow, pending && styles.pending]}>
      <Pressable
        delayLongPress={350}
        onLongPress={openMenu}
        android_ripple={openMenu && ripple(colors.glassBorder)}
        accessibilityActions={openMenu && [{ name: "longpress", label: "Действия с сообщением" }]}
        onAccessibilityAction={openMenu}
        style={[
          styles.bubble,
          mine
            ? [styles.mine, { backgroundColor: colors.bg2, borderColor: colors.bg2 }]
            : [styles.other, { backgroundColor: colors.glass, borderColor: colors.glassBorder }],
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
        {deleted ? (
          <Text style={[styles.text, styles.deleted, { color: colors.text1 }]}>Сообщение удалено</Text>
        ) : (
          <Content message={message} />
        )}
        <Text style={[styles.meta, { color: colors.text1 }]}>{metaOf(message, mine)}</Text>
      </Pressable>
      {reactions.length > 0 && !deleted ? (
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

function metaOf(message: ChatMessage, mine: boolean): string {
  const edited = message.editedAt && !message.deletedAt ? "изменено · " : "";
  const time = formatTime(new Date(message.createdAt));
  if (!mine) return edited + time;
  if (isPendingMessage(message)) return `${edited}${time} · отправляется`;
  return edited + time + (message.readByOthers ? " · прочитано" : "");
}

function ReplyQuote({ quote: { authorName, body, attachmentKind } }: { quote: ChatReplyQuote }) {
  const { colors } = useTheme();
  const quoted = body || (attachmentKind ? attachmentLabel(attachmentKind) : "");
  return (
    <View style={[styles.quote, { borderStartColor: colors.magenta }]}>
      <Text numberOfLines={1} style={[styles.quoteAuthor, { color: colors.text0 }]}>
        {authorName}
      </Text>
      {quoted ? (
        <Text numberOfLines={1} style={[styles.quoteBody, { color: colors.text1 }]}>
          {quoted}
        </Text>
      ) : null}
    </View>
  );
}

/** Pictures, then voices, group calls, and everything else as a line of its own; then the text. */
function Content({ message }: { message: ChatMessage }) {
  const { GroupCallCard } = ROOM_CALL_VIEWS;
  const { attachments, body, conversationId, createdAt } = message;
  const { colors } = useTheme();
  const pictures = attachments.filter(isPicture);
  const voices = attachments.filter(({ kind }) => kind === "voice");
  const groupCalls = GroupCallCard ? attachments.filter(isGroupCallCard) : [];
  const others = attachments.filter(
    (attachment) => !isPicture(attachment) && attachment.kind !== "voice" && !groupCalls.includes(attachment),
  );
  return (
    <>
      {pictures.map((picture) => (
        <Picture key={picture.id} picture={picture} />
      ))}
      {voices.map((voice, index) => (
        <VoiceMessageAttachment
          key={voice.id}
          attachment={voice}
          place={{ conversationId, order: Date.parse(createdAt) + index * 0.001 }}
        />
      ))}
      {GroupCallCard
        ? groupCalls.map((call) => (
            <GroupCallCard key={call.id} attachment={call} conversationId={conversationId} />
          ))
        : null}
      {others.map(({ id, title, kind }) => (
        <View
          key={id}
          style={[styles.chip, { backgroundColor: colors.glass, borderColor: colors.glassBorder }]}
        >
          <Text numberOfLines={1} style={[styles.chipLabel, { color: colors.text0 }]}>
            {title || attachmentLabel(kind)}
          </Text>
        </View>
      ))}
      {body && groupCalls.length === 0 ? (
        <Text style={[styles.text, { color: colors.text0 }]}>{body}</Text>
      ) : null}
    </>
  );
}

function isPicture({ kind, previewUrl, url }: ChatAttachment): boolean {
  return kind === "image" && Boolean(previewUrl || url);
}

function Picture({ picture: { previewUrl, url, width, height, title } }: { picture: ChatAttachment }) {
  const { colors } = useTheme();
  return (
    <CachedImage
      uri={previewUrl || url || ""}
      accessibilityLabel={title || "Фото"}
      contentFit="cover"
      transition={150}
      style={[
        styles.picture,
        { aspectRatio: width && height ? width / height : 4 / 3, backgroundColor: colors.bg1 },
      ]}
    />
  );
}

function ReactionChip({ reaction, onPress }: { reaction: ChatReaction; onPress?: () => void }) {
  const { colors } = useTheme();
  const { emoji, count, mine } = reaction;
  return (
    <Pressable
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
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: { alignItems: "flex-start", gap: 4 },
  mineRow: { alignItems: "flex-end" },
  pending: { opacity: 0.6 },
  bubble: {
    maxWidth: "84%",
    gap: 4,
    paddingHorizontal: 12,
    paddingTop: 8,
    paddingBottom: 6,
    borderWidth: 1,
    borderRadius: radius.md,
    overflow: "hidden",
  },
  mine: { borderBottomEndRadius: 4 },
  other: { borderBottomStartRadius: 4 },
  author: { fontFamily: fonts.bodyBold, fontSize: 13, lineHeight: 18 },
  forwarded: { fontFamily: fonts.bodyMedium, fontSize: 12, lineHeight: 17 },
  quote: { paddingStart: 8, borderStartWidth: 3 },
  quoteAuthor: { fontFamily: fonts.bodySemiBold, fontSize: 13, lineHeight: 18 },
  quoteBody: { fontFamily: fonts.body, fontSize: 13, lineHeight: 18 },
  text: { fontFamily: fonts.body, fontSize: 16, lineHeight: 22 },
  deleted: { fontStyle: "italic" },
  picture: { width: 240, maxWidth: "100%", borderRadius: radius.sm },
  chip: { paddingHorizontal: 10, paddingVertical: 8, borderWidth: 1, borderRadius: radius.sm },
  chipLabel: { fontFamily: fonts.bodySemiBold, fontSize: 14, lineHeight: 19 },
  meta: {
    alignSelf: "flex-end",
    fontFamily: fonts.body,
    fontSize: 12,
    lineHeight: 16,
    fontVariant: ["tabular-nums"],
  },
  reactions: { maxWidth: "84%", flexDirection: "row", flexWrap: "wrap", gap: 6 },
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
