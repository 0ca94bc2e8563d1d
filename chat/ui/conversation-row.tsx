/*
 * Draws one conversation of the chats tab: avatar, title, stamp, preview and what is unread.
 * Presence, the stamp and the spoken label depend on the clock as well as on the record, so they
 * come from hooks that keep them right as time passes. The companion's ring is first narrowed to
 * what may be shown, and from that comes the action that opens the statuses. It is offered twice,
 * to a touch on the avatar and to a screen reader on the row.
 */
import { StyleSheet, Text, useWindowDimensions, View, type TextStyle } from "react-native";

import { conversationA11yLabel, previewOf, unreadLabel } from "../chat-formatting";
import { isOnline } from "../presence";
import type { ChatConversation } from "../records";
import { useChatStamp } from "../use-chat-stamp";

import { statusA11yLabel } from "@/people/statuses/status-rules";
import { ChatAvatar } from "@/shell/ui/chat-avatar";
import type { StatusRingCounts } from "@/shell/ui/ring-arcs";
import { fonts, radius } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";
import { useTheme } from "@/shell/ui/use-theme";
import { useEachMinute } from "@/shell/use-each-minute";

export const conversationRowRadius = radius.md;

/**
 * The avatar and the touch area laid over it both take this size, so they stay equal.
 */
const AVATAR_SIZE = 52;
/**
 * Line height of the title, and also the gap that pushes a wrapped badge out of the heading. The
 * heading's height grows with the type: at a font scale of 1.5 it is 21 * 1.5 = 31.5, so the
 * larger title isn't cut.
 */
const TITLE_LINE = 21;
/** With large type the title needs the room. */
const BADGE_FONT_SCALE_MAX = 1.2;

type Props = {
  conversation: ChatConversation;
  onPress: (id: string) => void;
  /** The companion's statuses. */
  ring?: StatusRingCounts | null;
  /**
   * Without it a ring is still drawn, but nothing opens the statuses.
   */
  onStatusesPress?: (userId: string) => void;
};

export function ConversationRow({ conversation, onPress, ring, onStatusesPress }: Props) {
  const { colors } = useTheme();
  const { fontScale } = useWindowDimensions();
  const { id, kind, official, title, companion, lastMessageAt, unreadCount } = conversation;
  const direct = kind === "direct";
  // Worked out anew as time passes, since someone goes offline without any change to the record. A
  // group or channel doesn't count as online, even if its record has a companion.
  const online = useEachMinute(() => direct && isOnline(companion?.lastSeenAt));
  const stamp = useChatStamp(lastMessageAt);
  // Takes the same online as the avatar, so what is spoken and what is drawn agree.
  const label = useEachMinute(() => conversationA11yLabel(conversation, online));
  const preview = previewOf(conversation);

  // Null for a group or channel, without a companion, and for a total of 0. A direct conversation
  // with { total: 3, unseen: 2 } keeps its ring; the same counts on a group are dropped.
  const shownRing = direct && companion && ring && ring.total > 0 ? ring : null;
  // The companion is checked again because the compiler can't tell from shownRing that there is
  // one.
  const statuses =
    shownRing && companion && onStatusesPress
      ? {
          label: statusA11yLabel(title, shownRing.unseen),
          // Statuses belong to a person, so the companion's id goes out here, while a press on the
          // row sends the conversation's.
          open: () => onStatusesPress(companion.id),
        }
      : null;
  return (
    <View>
      <Touchable
        aria-label={label}
        accessibilityHint={preview}
        accessibilityActions={statuses ? [{ name: "statuses", label: statuses.label }] : undefined}
        onAccessibilityAction={({ nativeEvent }) => {
          if (nativeEvent.actionName === "statuses") statuses?.open();
        }}
        onPress={() => onPress(id)}
        style={styles.row}
      >
        <ChatAvatar
          id={companion?.id ?? id}
          name={title}
          uri={direct ? companion?.avatarUrl : conversation.avatarUrl}
          size={AVATAR_SIZE}
          online={online}
          ring={shownRing}
        />
        <View style={[styles.texts, { borderBottomColor: colors.glassBorder }]}>
          <View style={styles.line}>
            <View style={[styles.heading, { height: TITLE_LINE * fontScale }]}>
              <Text numberOfLines={1} style={[styles.title, { color: colors.text0 }]}>
                {title}
              </Text>
              {official ? null : <KindBadge kind={kind} />}
            </View>
            <Text style={[styles.stamp, { color: colors.text2 }]}>{stamp}</Text>
          </View>
          <View style={styles.line}>
            {official ? <OfficialBadge /> : null}
            <Text
              numberOfLines={1}
              style={[styles.preview, { color: unreadCount > 0 ? colors.text0 : colors.text1 }]}
            >
              {preview}
            </Text>
            <UnreadMark conversation={conversation} />
          </View>
        </View>
      </Touchable>
      {statuses ? (
        <Touchable
          aria-label={statuses.label}
          hitSlop={6}
          onPress={statuses.open}
          borderless
          style={styles.ring}
        />
      ) : null}
    </View>
  );
}

/**
 * Unread messages win over the muted label: 150 of them in a muted conversation still show a
 * count, only in quieter colors.
 */
function UnreadMark({ conversation: { unreadCount, muted, official } }: Pick<Props, "conversation">) {
  const { colors } = useTheme();
  if (unreadCount > 0) {
    return (
      <View style={[styles.unread, { backgroundColor: muted ? colors.bg2 : colors.mint }]}>
        <Text style={[styles.count, { color: muted ? colors.text1 : colors.onMint }]}>
          {unreadLabel(unreadCount)}
        </Text>
      </View>
    );
  }
  // Reached with nothing unread. A muted official channel ends with nothing here.
  return muted && !official ? <Text style={[styles.muted, { color: colors.text2 }]}>без звука</Text> : null;
}

/** Whatever calls itself the portal's news, the real channel keeps its mark whole: a long name leaves it no room. */
function OfficialBadge() {
  const { colors } = useTheme();
  return (
    <Badge
      label="Официальный"
      colors={{ color: colors.onMint, borderColor: colors.mint, backgroundColor: colors.mint }}
    />
  );
}

/**
 * Used only for titles that aren't official; those have their badge in the line below. Whatever is
 * neither direct nor a group reads as a channel.
 */
function KindBadge({ kind }: Pick<ChatConversation, "kind">) {
  const { colors } = useTheme();
  if (kind === "direct") return null;
  return (
    <Badge
      label={kind === "group" ? "Группа" : "Канал"}
      colors={{ color: colors.text2, borderColor: colors.glassBorder }}
    />
  );
}

/**
 * The colors come last in the style, so they win over the shared one. The type grows by 1.2 at
 * most, from 10 to 12.
 */
function Badge({ label, colors }: { label: string; colors: TextStyle }) {
  return (
    <Text numberOfLines={1} maxFontSizeMultiplier={BADGE_FONT_SCALE_MAX} style={[styles.badge, colors]}>
      {label}
    </Text>
  );
}

/**
 * The ring's place repeats the row's numbers: left 16 is the row's paddingLeft, and half the
 * height less 52 / 2 = 26 centers it as alignItems centers the avatar. If one changes without the
 * other, the touch area slips off the avatar.
 */
const styles = StyleSheet.create({
  row: { flexDirection: "row", alignItems: "center", gap: 12, minHeight: 76, paddingLeft: 16 },
  // Over the avatar, not inside the row's button: a button can't hold another one.
  ring: {
    position: "absolute",
    left: 16,
    top: "50%",
    width: AVATAR_SIZE,
    height: AVATAR_SIZE,
    marginTop: -AVATAR_SIZE / 2,
    borderRadius: AVATAR_SIZE / 2,
  },
  texts: {
    flex: 1,
    alignSelf: "stretch",
    justifyContent: "center",
    gap: 4,
    paddingVertical: 12,
    paddingRight: 16,
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
  line: { flexDirection: "row", alignItems: "center", gap: 8, minHeight: 20 },
  // The name gets its room first: a badge that has none left beside it wraps, and so out of sight.
  heading: {
    flex: 1,
    flexDirection: "row",
    flexWrap: "wrap",
    alignItems: "center",
    columnGap: 8,
    rowGap: TITLE_LINE,
    overflow: "hidden",
  },
  title: {
    maxWidth: "100%",
    flexShrink: 0,
    textAlign: "left",
    fontFamily: fonts.bodyBold,
    fontSize: 16,
    lineHeight: TITLE_LINE,
  },
  badge: {
    paddingHorizontal: 6,
    borderWidth: 1,
    borderRadius: 6,
    overflow: "hidden",
    fontFamily: fonts.bodySemiBold,
    fontSize: 10,
    lineHeight: 14,
    letterSpacing: 0.4,
    textTransform: "uppercase",
  },
  stamp: {
    fontFamily: fonts.body,
    fontSize: 12,
    lineHeight: 16,
    fontVariant: ["tabular-nums"],
  },
  preview: { flex: 1, textAlign: "left", fontFamily: fonts.body, fontSize: 14, lineHeight: 20 },
  unread: { minWidth: 20, paddingHorizontal: 6, alignItems: "center", borderRadius: 10 },
  count: { fontFamily: fonts.bodyBold, fontSize: 12, lineHeight: 20, fontVariant: ["tabular-nums"] },
  muted: { fontFamily: fonts.body, fontSize: 12, lineHeight: 16 },
});
