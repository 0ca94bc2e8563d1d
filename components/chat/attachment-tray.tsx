import { useRef } from "react";
import { ActivityIndicator, ScrollView, StyleSheet, Text, View } from "react-native";

import { CloseButton } from "./close-button";
import { WarningText } from "./warning-text";

import { attachmentLabel } from "@/chat/chat-formatting";
import type { ComposerUpload, RoomAttachments } from "@/chat/room/attachments";
import { useStore } from "@/shell/store";
import { Button } from "@/shell/ui/button";
import { fonts, hitTarget, radius } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

type Props = { attachments: RoomAttachments };

/** What goes with the next message, and which files didn't make it. */
export function AttachmentTray({ attachments }: Props) {
  const { error, uploads } = useStore(attachments);
  const failed = uploads.filter((upload) => upload.status === "error");
  return (
    <>
      {error ? <WarningText style={styles.notice}>{error}</WarningText> : null}
      <Chips attachments={attachments} />
      {failed.length > 0 ? (
        <ScrollView
          keyboardShouldPersistTaps="handled"
          style={styles.failures}
          contentContainerStyle={styles.failuresContent}
        >
          {failed.map((upload) => (
            <FailedUpload key={upload.id} upload={upload} attachments={attachments} />
          ))}
        </ScrollView>
      ) : null}
    </>
  );
}

function Chips({ attachments }: Props) {
  const { colors } = useTheme();
  const { ready, waiting, uploads } = useStore(attachments);
  const uploading = uploads.filter(({ status }) => status === "uploading");
  const row = useRef<ScrollView>(null);
  const shownCount = useRef(0);
  const count = ready.length + waiting.length + uploading.length;
  if (count === 0) return null;

  const showNewest = () => {
    if (count >= shownCount.current) row.current?.scrollToEnd({ animated: shownCount.current > 0 });
    shownCount.current = count;
  };
  const chip = [styles.chip, { backgroundColor: colors.glass, borderColor: colors.glassBorder }];
  const text = [styles.chipText, { color: colors.text0 }];

  return (
    <ScrollView
      ref={row}
      horizontal
      keyboardShouldPersistTaps="handled"
      showsHorizontalScrollIndicator={false}
      onContentSizeChange={showNewest}
      style={styles.chips}
      contentContainerStyle={styles.chipsContent}
    >
      {[...ready, ...waiting].map(({ key, kind, title }, index) => (
        <View key={key} style={[...chip, styles.removable, index >= ready.length && styles.waiting]}>
          <Text numberOfLines={1} ellipsizeMode="middle" style={text}>
            {title || attachmentLabel(kind)}
          </Text>
          <CloseButton label="Убрать вложение" onPress={() => attachments.removeAt(index)} />
        </View>
      ))}
      {uploading.map(({ id }) => (
        <View key={id} style={chip}>
          <ActivityIndicator size="small" color={colors.text1} />
          <Text style={text}>Загрузка…</Text>
        </View>
      ))}
    </ScrollView>
  );
}

type FailedProps = Props & { upload: Extract<ComposerUpload, { status: "error" }> };

function FailedUpload({ upload, attachments }: FailedProps) {
  return (
    <View style={styles.failure}>
      <WarningText style={styles.failureText}>{upload.error}</WarningText>
      {upload.retryable ? (
        <Button
          label="Повторить"
          spokenLabel="Повторить загрузку"
          fontSize={13}
          onPress={() => attachments.retry(upload.id)}
        />
      ) : null}
      <CloseButton label="Убрать вложение" onPress={() => attachments.dismiss(upload.id)} />
    </View>
  );
}

const styles = StyleSheet.create({
  notice: { paddingHorizontal: 4 },
  chips: { flexGrow: 0, flexShrink: 0, marginHorizontal: -12 },
  chipsContent: { gap: 6, paddingHorizontal: 12 },
  chip: {
    maxWidth: 220,
    minHeight: hitTarget,
    flexDirection: "row",
    alignItems: "center",
    gap: 8,
    paddingHorizontal: 14,
    borderWidth: 1,
    borderRadius: radius.sm,
  },
  removable: { gap: 0, paddingStart: 12, paddingEnd: 0 },
  waiting: { opacity: 0.6 },
  chipText: { flexShrink: 1, fontFamily: fonts.bodyMedium, fontSize: 14, lineHeight: 20 },
  failures: { flexGrow: 0, maxHeight: 176 },
  failuresContent: { gap: 4 },
  failure: { flexDirection: "row", alignItems: "center", gap: 4, paddingStart: 4 },
  failureText: { flex: 1 },
});
