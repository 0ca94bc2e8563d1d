import { useState } from "react";
import { Keyboard, Pressable, StyleSheet } from "react-native";

import { AttachmentSheet } from "./attachment-sheet";
import { ComposerIcon } from "./composer-icon";

import { canPickAttachment } from "@/chat/attachment-rules";
import type { RoomAttachments } from "@/chat/room/attachments";
import { isUploading } from "@/chat/room/composer";
import { useStore } from "@/shell/store";
import { hitTarget, pressedStyle, ripple } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

type Props = {
  attachments: RoomAttachments;
  /** A voice message is being recorded. */
  recording: boolean;
  onOpen?: () => void;
};

export function AttachmentButton({ attachments, recording, onOpen }: Props) {
  const { colors } = useTheme();
  const { ready, uploads } = useStore(attachments);
  const [choosing, setChoosing] = useState(false);
  const disabled = recording || isUploading(uploads) || !canPickAttachment(ready.length);

  const open = () => {
    Keyboard.dismiss();
    setChoosing(true);
    onOpen?.();
  };

  return (
    <>
      <Pressable
        role="button"
        aria-label="Вложение"
        disabled={disabled}
        onPress={open}
        android_ripple={ripple(colors.glassBorder)}
        style={({ pressed }) => [
          styles.button,
          { backgroundColor: colors.glass, borderColor: colors.glassBorder },
          disabled ? styles.disabled : pressedStyle(pressed),
        ]}
      >
        <ComposerIcon name="attach" color={colors.text0} />
      </Pressable>
      <AttachmentSheet
        visible={choosing}
        onClose={() => setChoosing(false)}
        onPickGallery={() => void attachments.pickFromGallery()}
        onPickCamera={() => void attachments.takePhoto()}
        onPickFile={() => void attachments.pickFile()}
      />
    </>
  );
}

const styles = StyleSheet.create({
  button: {
    width: hitTarget,
    height: hitTarget,
    alignItems: "center",
    justifyContent: "center",
    borderWidth: 1,
    borderRadius: hitTarget / 2,
    overflow: "hidden",
  },
  disabled: { opacity: 0.5 },
});
