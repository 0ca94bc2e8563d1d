/*
 * Offers the choices for the member's photo in a bottom sheet and leaves the work to its
 * callbacks. Removal is offered only when the caller says there is something to remove.
 */
import { BottomSheet, SheetRow } from "@/shell/ui/bottom-sheet";

type Props = {
  visible: boolean;
  canRemove: boolean;
  onClose: () => void;
  onPickGallery: () => void;
  onPickCamera: () => void;
  onRemove: () => void;
};

/** What can be done with the member's photo. */
export function AvatarSheet({ visible, canRemove, onClose, onPickGallery, onPickCamera, onRemove }: Props) {
  // Returns a handler rather than acting during render. The sheet is asked to close before the
  // action starts.
  const closeAnd = (act: () => void) => () => {
    onClose();
    act();
  };
  return (
    <BottomSheet visible={visible} label="Фотография" onClose={onClose}>
      <SheetRow label="Выбрать из галереи" onPress={closeAnd(onPickGallery)} />
      <SheetRow label="Снять на камеру" onPress={closeAnd(onPickCamera)} />
      {canRemove ? <SheetRow destructive label="Убрать фото" onPress={closeAnd(onRemove)} /> : null}
    </BottomSheet>
  );
}
