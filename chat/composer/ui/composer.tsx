import { useEffect, useRef, useState } from "react";
import { ActivityIndicator, StyleSheet, type TextInput, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { attachmentLabel } from "../../chat-formatting";
import type { RoomParts } from "../../room/use-chat-room";
import { ChatIcon } from "../../ui/chat-icon";
import { VoiceRecorderControl } from "../../voice/ui/voice-recorder-control";
import { isUploading } from "../attachment-rules";
import type { Composer as ComposerEngine } from "../composer";
import { canSubmitComposer } from "../composer-rules";
import { AttachmentButton } from "./attachment-button";
import { AttachmentTray } from "./attachment-tray";
import { ComposerBanner } from "./composer-banner";
import { UnsentTexts } from "./unsent-texts";
import { WarningText } from "./warning-text";

import { CHAT_MESSAGE_MAX_LENGTH } from "@/contracts/chat";
import { MENU_CLOSING_MS } from "@/platform/keyboard";
import { useStore } from "@/shell/store";
import { RoundButton } from "@/shell/ui/round-button";
import { TextField } from "@/shell/ui/text-field";
import { hitTarget } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

type Props = Pick<RoomParts, "api" | "attachments" | "composer"> & { conversationId: string };

/** Where the member writes, records and attaches. */
export function Composer({ api, attachments, composer, conversationId }: Props) {
  const { colors } = useTheme();
  const { bottom } = useSafeAreaInsets();
  const { draft, editing, saving } = useStore(composer);
  const { ready, uploads } = useStore(attachments);
  const recording = useStore(composer.recording);
  const uploading = isUploading(uploads);
  const canSubmit = canSubmitComposer({
    editing: editing !== null,
    draft,
    attachmentsCount: ready.length,
    uploading,
  });

  return (
    <View style={[styles.footer, { borderTopColor: colors.glassBorder, paddingBottom: bottom + 8 }]}>
      <Notices composer={composer} />
      <AttachmentTray attachments={attachments} />
      <View style={styles.row}>
        {editing ? null : <AttachmentButton attachments={attachments} recording={recording} />}
        {recording ? null : <MessageField composer={composer} />}
        {editing || (canSubmit && !recording) ? (
          <SubmitButton
            editing={editing !== null}
            ready={canSubmit}
            saving={saving}
            onPress={composer.submit}
          />
        ) : (
          <VoiceRecorderControl
            conversationId={conversationId}
            chatApi={api}
            // It stands where the message being written will be sent from.
            disabled={uploading}
            onSent={composer.sendVoice}
            onUploadFailed={composer.showError}
            onRecordingChange={composer.setRecording}
          />
        )}
      </View>
    </View>
  );
}

/** What went wrong, and what the next message refers to. */
function Notices({ composer }: { composer: ComposerEngine }) {
  const { error, replyTo, editing } = useStore(composer);
  return (
    <>
      {error ? <WarningText style={styles.error}>{error}</WarningText> : null}
      <UnsentTexts composer={composer} />
      {editing ? (
        <ComposerBanner
          title="Изменение сообщения"
          text={`было: «${editing.message.body}»`}
          closeLabel="Отменить изменение"
          onClose={composer.cancelEdit}
        />
      ) : replyTo ? (
        <ComposerBanner
          title={replyTo.author.name}
          text={replyTo.body || attachmentLabel(replyTo.attachments[0]?.kind ?? "file")}
          closeLabel="Отменить ответ"
          onClose={composer.cancelReply}
        />
      ) : null}
    </>
  );
}

function MessageField({ composer }: { composer: ComposerEngine }) {
  const { colors } = useTheme();
  const { draft, editing, focusRequests } = useStore(composer);
  const field = useRef<TextInput>(null);
  // After a recording the field is a new one, and what was asked of the former is done.
  const [requestsBefore] = useState(focusRequests);
  const placeholder = editing ? "Новый текст сообщения" : "Сообщение";

  // The menu that asked for it takes a moment to go.
  useEffect(() => {
    if (focusRequests === requestsBefore) return;
    const timer = setTimeout(() => field.current?.focus(), MENU_CLOSING_MS);
    return () => clearTimeout(timer);
  }, [focusRequests, requestsBefore]);

  return (
    <TextField
      ref={field}
      multiline
      value={draft}
      onChangeText={composer.type}
      maxLength={CHAT_MESSAGE_MAX_LENGTH}
      placeholder={placeholder}
      aria-label={placeholder}
      style={[styles.field, { backgroundColor: colors.glass, outlineColor: colors.violet }]}
    />
  );
}

type SubmitProps = { editing: boolean; ready: boolean; saving: boolean; onPress: () => void };

function SubmitButton({ editing, ready, saving, onPress }: SubmitProps) {
  const { colors } = useTheme();
  const color = ready ? colors.onMint : colors.text1;
  return (
    <RoundButton
      aria-label={editing ? "Сохранить" : "Отправить"}
      aria-busy={saving}
      disabled={!ready || saving}
      filled={ready}
      onPress={onPress}
    >
      {saving ? (
        <ActivityIndicator size="small" color={color} />
      ) : (
        <ChatIcon name={editing ? "save" : "send"} color={color} />
      )}
    </RoundButton>
  );
}

const styles = StyleSheet.create({
  // Above an open keyboard the notices give way, never the message field.
  footer: {
    flexShrink: 1,
    gap: 8,
    paddingHorizontal: 12,
    paddingTop: 8,
    borderTopWidth: StyleSheet.hairlineWidth,
  },
  error: { paddingHorizontal: 4 },
  // What the recorder has to tell takes a line of its own.
  row: { flexDirection: "row", flexWrap: "wrap", alignItems: "flex-end", gap: 8 },
  field: {
    flex: 1,
    minWidth: 120,
    minHeight: hitTarget,
    maxHeight: 140,
    paddingHorizontal: 16,
    paddingVertical: 10,
    borderRadius: hitTarget / 2,
    lineHeight: 22,
    textAlignVertical: "center",
  },
});
