import { StyleSheet, Text, View } from "react-native";

import { attachmentLabel } from "../../chat-formatting";
import type { ChatAttachment, ChatMessage } from "../../records";
import { VoiceMessageAttachment } from "../../voice/ui/voice-message-attachment";
import { AttachmentKindIcon } from "./attachment-kind-icon";

import { isGroupCallCard } from "@/group-calls/group-call-card";
import { GroupCallMessageCard } from "@/group-calls/ui/group-call-message-card";
import { CachedImage } from "@/platform/image";
import { fonts, radius } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

export const PICTURE_WIDTH = 240;

type Props = {
  message: ChatMessage;
  /** In a copy that is only looked at, a voice message is one more line: it plays in the room alone. */
  still: boolean;
};

/** Pictures, then voices, group calls, and everything else as a line of its own. */
export function MessageAttachments({ message, still }: Props) {
  const { attachments, conversationId, createdAt } = message;
  const pictures = attachments.filter(isPicture);
  const voices = still ? [] : attachments.filter(({ kind }) => kind === "voice");
  const groupCalls = still ? [] : attachments.filter(isGroupCallCard);
  const others = attachments.filter(
    (attachment) =>
      !pictures.includes(attachment) && !voices.includes(attachment) && !groupCalls.includes(attachment),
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
      {groupCalls.map((call) => (
        <GroupCallMessageCard key={call.id} attachment={call} conversationId={conversationId} />
      ))}
      {others.map((other) => (
        <AttachmentLine key={other.id} attachment={other} />
      ))}
    </>
  );
}

export function isPicture({ kind, previewUrl, url }: ChatAttachment): boolean {
  return kind === "image" && Boolean(previewUrl || url);
}

/** Nothing opens here, so it has no frame of a button. */
function AttachmentLine({ attachment: { kind, title } }: { attachment: ChatAttachment }) {
  const { colors } = useTheme();
  return (
    <View style={styles.line}>
      <AttachmentKindIcon kind={kind} color={colors.text1} />
      <Text numberOfLines={1} style={[styles.title, { color: colors.text0 }]}>
        {title || attachmentLabel(kind)}
      </Text>
    </View>
  );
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

const styles = StyleSheet.create({
  picture: { width: PICTURE_WIDTH, maxWidth: "100%", borderRadius: radius.sm },
  line: { flexDirection: "row", alignItems: "center", gap: 8 },
  title: { flexShrink: 1, fontFamily: fonts.bodyMedium, fontSize: 15, lineHeight: 22 },
});
