import { useEffect, useRef } from "react";
import { ActivityIndicator, ScrollView, StyleSheet, Text, View } from "react-native";

import { attachmentLabel } from "../../chat-formatting";
import { CloseButton } from "../../ui/close-button";
import type { ComposerUpload, RoomAttachments } from "../attachments";
import { StagedPicture } from "./staged-picture";
import { WarningText } from "./warning-text";

import { CachedImage } from "@/platform/image";
import { useStore } from "@/shell/store";
import { Button } from "@/shell/ui/button";
import { fonts, hitTarget, radius } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

type Props = { attachments: RoomAttachments };

/** What goes with the next message, and which files didn't make it. */
export function AttachmentTray({ attachments }: Props) {
  const { error, uploads } = useStore(attachments);
  useEffect(() => void attachments.restoreChoice(), [attachments]);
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
  const { ready, waiting, uploads, pictures } = useStore(attachments);
  // The picker covers the room anyway.
  const uploading = uploads.filter(
    (upload) => upload.status === "uploading" && (upload.candidate !== null || upload.isBack),
  );
  const row = useRef<ScrollView>(null);
  const shownCount = useRef(0);
  const count = ready.length + waiting.length + uploading.length;
  if (count === 0) return null;

  const showNewest = () => {
    if (count >= shownCount.current) row.current?.scrollToEnd({ animated: shownCount.current > 0 });
    shownCount.current = count;
  };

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
      {[...ready, ...waiting].map(({ key, kind, title, url }, index) => {
        const faded = index >= ready.length;
        const remove = () => attachments.removeAt(index);
        return kind === "image" ? (
          <StagedPicture key={key} uri={pictures.get(key) ?? url} faded={faded} onRemove={remove} />
        ) : (
          <FileChip key={key} label={title || attachmentLabel(kind)} faded={faded} onRemove={remove} />
        );
      })}
      {uploading.map(({ id, candidate }) =>
        candidate?.type.startsWith("image/") ? (
          <StagedPicture key={id} uri={candidate.uri} />
        ) : (
          <FileChip key={id} label="Загрузка…" />
        ),
      )}
    </ScrollView>
  );
}

type ChipProps = {
  label: string;
  faded?: boolean;
  /** Without it the file is on its way. */
  onRemove?: () => void;
};

function FileChip({ label, faded = false, onRemove }: ChipProps) {
  const { colors } = useTheme();
  return (
    <View
      style={[
        styles.chip,
        { backgroundColor: colors.glass, borderColor: colors.glassBorder },
        onRemove && styles.removable,
        faded && styles.faded,
      ]}
    >
      {onRemove ? null : <ActivityIndicator size="small" color={colors.text1} />}
      <Text numberOfLines={1} ellipsizeMode="middle" style={[styles.chipText, { color: colors.text0 }]}>
        {label}
      </Text>
      {onRemove ? <CloseButton label="Убрать вложение" onPress={onRemove} /> : null}
    </View>
  );
}

type FailedProps = Props & { upload: Extract<ComposerUpload, { status: "error" }> };

function FailedUpload({ upload, attachments }: FailedProps) {
  const { id, candidate, error, retryable } = upload;
  return (
    <View style={styles.failure}>
      {candidate.type.startsWith("image/") ? (
        <CachedImage
          uri={candidate.uri}
          accessibilityLabel={attachmentLabel("image")}
          contentFit="cover"
          style={styles.failedPicture}
        />
      ) : null}
      <WarningText style={styles.failureText}>{error}</WarningText>
      {retryable ? (
        <Button
          label="Повторить"
          spokenLabel="Повторить загрузку"
          fontSize={13}
          onPress={() => attachments.retry(id)}
        />
      ) : null}
      <CloseButton label="Убрать вложение" onPress={() => attachments.dismiss(id)} />
    </View>
  );
}

const styles = StyleSheet.create({
  notice: { paddingHorizontal: 4 },
  chips: { flexGrow: 0, flexShrink: 0, marginHorizontal: -12 },
  chipsContent: { alignItems: "center", gap: 6, paddingHorizontal: 12 },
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
  faded: { opacity: 0.6 },
  chipText: { flexShrink: 1, fontFamily: fonts.bodyMedium, fontSize: 14, lineHeight: 20 },
  failures: { flexGrow: 0, maxHeight: 176 },
  failuresContent: { gap: 4 },
  failure: { flexDirection: "row", alignItems: "center", gap: 4, paddingStart: 4 },
  failedPicture: { width: 36, height: 36, borderRadius: 8, marginEnd: 4 },
  failureText: { flex: 1 },
});
