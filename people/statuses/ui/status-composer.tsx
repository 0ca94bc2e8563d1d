import { useEffect, useRef, useState } from "react";
import { ScrollView, StyleSheet, Text, View, type TextInput } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { openStatusDraft } from "../status-draft";
import { canPublishStatus } from "../status-draft-rules";
import type { StatusApi } from "../statuses-api";
import { PickButton, PublishButton, StatusMediaPreview } from "./status-composer-parts";

import { CloseButton } from "@/chat/ui/close-button";
import { CHAT_STATUS_TEXT_MAX } from "@/contracts/chat";
import { MENU_CLOSING_MS } from "@/platform/keyboard";
import { useStore } from "@/shell/store";
import { Sheet, sheetFrame } from "@/shell/ui/bottom-sheet";
import { InlineError } from "@/shell/ui/inline-error";
import { ChatKeyboardAvoidingView } from "@/shell/ui/keyboard";
import { useClosedWithOthers } from "@/shell/ui/open-overlays";
import { Overlay } from "@/shell/ui/overlay";
import { TextField } from "@/shell/ui/text-field";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

type Props = {
  statusApi: StatusApi;
  /** Who writes. */
  memberId: string;
  /** The member leaves the sheet, or the status is published. */
  onClose: () => void;
  /**
   * The server has a new status. The sheet may be long gone by then, and another one be open: this only loads anew
   * what shows statuses.
   */
  onCreated: () => void;
};

/**
 * The sheet in which a member writes a status. It is there from its first drawing on, and forgets all with its last,
 * unless a call or another screen has closed it.
 */
export function StatusComposer({ statusApi, memberId, onClose, onCreated }: Props) {
  const { colors } = useTheme();
  const { top } = useSafeAreaInsets();
  const [draft] = useState(() => openStatusDraft(statusApi, memberId));
  const { text, media, choosing, pending, message } = useStore(draft);
  const field = useRef<TextInput>(null);
  useEffect(() => draft.open(), [draft]);
  useClosedWithOthers(true, draft.keep);
  useEffect(() => {
    // Earlier, a phone gives the sheet's window no keyboard.
    const timer = setTimeout(() => field.current?.focus(), MENU_CLOSING_MS);
    return () => clearTimeout(timer);
  }, []);

  async function publish(): Promise<void> {
    if (!(await draft.publish())) return;
    if (draft.isOpen()) onClose();
    onCreated();
  }

  const busy = choosing || pending;
  return (
    <Overlay visible label="Новый статус" onClose={onClose} closeLabel="Закрыть" style={null}>
      <ChatKeyboardAvoidingView style={[styles.frame, sheetFrame, { paddingTop: top + 12 }]}>
        <Sheet onPulledAway={onClose} style={styles.sheet}>
          <View style={styles.header}>
            <Text role="heading" style={[styles.title, { color: colors.text0 }]}>
              Новый статус
            </Text>
            <CloseButton label="Закрыть" onPress={onClose} />
          </View>
          <ScrollView
            keyboardShouldPersistTaps="handled"
            style={styles.scroller}
            contentContainerStyle={styles.content}
          >
            <View style={styles.writing}>
              <TextField
                ref={field}
                aria-label="Текст статуса"
                placeholder="Что у вас нового? Статус виден всем сутки"
                multiline
                maxLength={CHAT_STATUS_TEXT_MAX}
                value={text}
                onChangeText={draft.write}
                readOnly={pending}
                style={styles.field}
              />
              <Text style={[styles.counter, { color: colors.text1 }]}>
                {text.length}/{CHAT_STATUS_TEXT_MAX}
              </Text>
            </View>
            <StatusMediaPreview
              media={media}
              choosing={choosing}
              onRemove={draft.removeMedia}
              locked={busy}
            />
            <View style={styles.picks}>
              <PickButton
                icon="gallery"
                label="Галерея"
                hint="Фото или видео из галереи"
                disabled={busy}
                onPress={draft.pickGallery}
              />
              <PickButton
                icon="photo"
                label="Фото"
                hint="Снять фото на камеру"
                disabled={busy}
                onPress={() => draft.pickCamera("photo")}
              />
              <PickButton
                icon="video"
                label="Видео"
                hint="Снять видео до минуты"
                disabled={busy}
                onPress={() => draft.pickCamera("video")}
              />
            </View>
            <Text style={[styles.limits, { color: colors.text1 }]}>
              Видео — до минуты и 50 МБ, фото — до 10 МБ.
            </Text>
          </ScrollView>
          <View style={styles.footer}>
            {message === null ? null : <InlineError message={message} />}
            <PublishButton
              enabled={!choosing && canPublishStatus({ text, media, pending })}
              pending={pending}
              onPress={publish}
            />
          </View>
        </Sheet>
      </ChatKeyboardAvoidingView>
    </Overlay>
  );
}

const styles = StyleSheet.create({
  // What isn't the sheet leaves its presses to the backdrop.
  frame: { flex: 1, pointerEvents: "box-none" },
  sheet: { flexShrink: 1, maxHeight: "90%" },
  header: {
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "space-between",
    paddingStart: 20,
    paddingEnd: 8,
  },
  title: { flexShrink: 1, fontFamily: fonts.bodyBold, fontSize: 18, lineHeight: 24 },
  scroller: { flexGrow: 0, flexShrink: 1 },
  content: { gap: 12, paddingHorizontal: 20, paddingTop: 8 },
  writing: { gap: 4 },
  field: { minHeight: 96, maxHeight: 200 },
  counter: { textAlign: "right", fontFamily: fonts.body, fontSize: 12, lineHeight: 16 },
  picks: { flexDirection: "row", gap: 8 },
  limits: { fontFamily: fonts.body, fontSize: 13, lineHeight: 18 },
  footer: { gap: 12, paddingHorizontal: 20, paddingTop: 16 },
});
