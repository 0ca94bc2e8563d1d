import { router } from "expo-router";
import { StyleSheet, Text, useWindowDimensions, View } from "react-native";

import { isOnline } from "../../presence";
import type { ChatConversation } from "../../records";
import type { ChatRoom } from "../chat-room";
import { CompanionAvatar } from "./companion-avatar";
import { headerButtonsWidth } from "./room-header-buttons";

import { useStore } from "@/shell/store";
import { withPlural } from "@/shell/text/plural";
import { ChatAvatar } from "@/shell/ui/chat-avatar";
import { fonts, hitTarget, radius } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";
import { useTheme } from "@/shell/ui/use-theme";
import { useEachMinute } from "@/shell/use-each-minute";

/** What the navigation keeps for the way back and its margins. */
const HEADER_EDGES_WIDTH = 72;
/** The header doesn't grow with the phone's font size. */
const FONT_SCALE_MAX = 1.4;

/** Whom the member writes to, and what they are doing. */
export function RoomTitle({ room }: { room: ChatRoom }) {
  const { colors } = useTheme();
  const { width } = useWindowDimensions();
  const conversation = useStore(room.conversation);
  const typingName = useStore(room.typingName);
  const presence = useEachMinute(() => (conversation ? presenceOf(conversation) : ""));
  const title = conversation?.title || " ";
  const direct = conversation?.kind === "direct";
  const typing = typingName && (direct ? "печатает…" : `${typingName} печатает…`);
  const label = [conversation?.title, typingName ? "печатает" : presence].filter(Boolean).join(", ");
  const buttonsWidth = conversation ? headerButtonsWidth(conversation) : 0;
  const shape = [styles.row, { maxWidth: width - HEADER_EDGES_WIDTH - buttonsWidth }];

  const texts = (
    <>
      <Text
        numberOfLines={1}
        maxFontSizeMultiplier={FONT_SCALE_MAX}
        style={[styles.title, { color: colors.text0 }]}
      >
        {title}
      </Text>
      {typing || presence ? (
        <Text
          numberOfLines={1}
          maxFontSizeMultiplier={FONT_SCALE_MAX}
          style={[styles.line, { color: typing ? colors.cyan : colors.text1 }]}
        >
          {typing || presence}
        </Text>
      ) : null}
    </>
  );

  if (!conversation || direct) {
    // Beside the heading, not inside it: a screen reader couldn't reach the avatar there.
    return (
      <View style={shape}>
        {conversation ? <DirectAvatar conversation={conversation} /> : null}
        <View accessible role="heading" aria-label={label} style={styles.texts}>
          {texts}
        </View>
      </View>
    );
  }
  return (
    <Touchable
      aria-label={label}
      accessibilityHint="Открывает участников беседы"
      onPress={() => router.navigate({ pathname: "/chat/members/[id]", params: { id: conversation.id } })}
      style={shape}
    >
      <ChatAvatar id={conversation.id} name={conversation.title} uri={conversation.avatarUrl} size={36} />
      <View style={styles.texts}>{texts}</View>
    </Touchable>
  );
}

function DirectAvatar({ conversation: { id, title, companion } }: { conversation: ChatConversation }) {
  return companion ? (
    <CompanionAvatar companion={companion} title={title} />
  ) : (
    <ChatAvatar id={id} name={title} size={36} />
  );
}

function presenceOf({ kind, companion, membersCount }: ChatConversation): string {
  switch (kind) {
    case "direct":
      return isOnline(companion?.lastSeenAt) ? "в сети" : "";
    case "group":
      return withPlural(membersCount, "участник", "участника", "участников");
    case "channel":
      return withPlural(membersCount, "подписчик", "подписчика", "подписчиков");
  }
}

const styles = StyleSheet.create({
  row: {
    minHeight: hitTarget,
    flexDirection: "row",
    alignItems: "center",
    gap: 10,
    paddingEnd: 8,
    borderRadius: radius.sm,
    overflow: "hidden",
  },
  texts: { flexShrink: 1 },
  title: { fontFamily: fonts.bodyBold, fontSize: 16, lineHeight: 21 },
  line: { fontFamily: fonts.bodyMedium, fontSize: 12, lineHeight: 16 },
});
