import { useState } from "react";
import { Keyboard } from "react-native";

import { ChatIcon } from "../../ui/chat-icon";
import { canPickAttachment, isUploading } from "../attachment-rules";
import type { RoomAttachments } from "../attachments";
import { AttachmentSheet } from "./attachment-sheet";

import { useStore } from "@/shell/store";
import { RoundButton } from "@/shell/ui/round-button";
import { useTheme } from "@/shell/ui/use-theme";

type Props = {
  attachments: RoomAttachments;
  /** A voice message is being recorded. */
  recording: boolean;
};

export function AttachmentButton({ attachments, recording }: Props) {
  const { colors } = useTheme();
  const { ready, uploads } = useStore(attachments);
  const [choosing, setChoosing] = useState(false);
  const disabled = recording || isUploading(uploads) || !canPickAttachment(ready.length);

  const open = () => {
    Keyboard.dismiss();
    setChoosing(true);
  };

  return (
    <>
      <RoundButton aria-label="Вложение" disabled={disabled} faded={disabled} onPress={open}>
        <ChatIcon name="attach" color={colors.text0} />
      </RoundButton>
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
