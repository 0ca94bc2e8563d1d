import { BottomSheet, SheetRow } from "@/shell/ui/bottom-sheet";

type Props = {
  visible: boolean;
  onClose: () => void;
  onPickGallery: () => void;
  onPickCamera: () => void;
  onPickFile: () => void;
};

/** Where an attachment is to come from. */
export function AttachmentSheet({ visible, onClose, onPickGallery, onPickCamera, onPickFile }: Props) {
  const closeAnd = (pick: () => void) => () => {
    onClose();
    pick();
  };
  return (
    <BottomSheet visible={visible} label="Вложение" onClose={onClose}>
      <SheetRow label="Фото из галереи" onPress={closeAnd(onPickGallery)} />
      <SheetRow label="Снять на камеру" onPress={closeAnd(onPickCamera)} />
      <SheetRow label="Файл" onPress={closeAnd(onPickFile)} />
    </BottomSheet>
  );
}
