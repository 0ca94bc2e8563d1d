import { StyleSheet, View } from "react-native";

import { Dialog, DialogButton, DialogText } from "./dialog";
import { InlineError } from "./inline-error";

type Props = {
  visible: boolean;
  title: string;
  message: string;
  confirmLabel: string;
  cancelLabel?: string;
  /** The confirmed action destroys something. */
  destructive?: boolean;
  /** The confirmed action runs. */
  busy?: boolean;
  /** Why it failed. The dialog would hide what the screen says. */
  error?: string | null;
  onConfirm: () => void;
  /** Called while busy too, by the backdrop and the system's back action: the owner decides. */
  onCancel: () => void;
};

/** The question before an action that needs the member's consent. Its owner holds all state. */
export function ConfirmDialog({
  visible,
  title,
  message,
  confirmLabel,
  cancelLabel = "Отмена",
  destructive = false,
  busy = false,
  error = null,
  onConfirm,
  onCancel,
}: Props) {
  return (
    <Dialog visible={visible} label={title} onClose={onCancel}>
      <DialogText title={title} message={message} />
      {error !== null && <InlineError message={error} />}
      <View style={styles.buttons}>
        <DialogButton label={cancelLabel} disabled={busy} onPress={onCancel} />
        <DialogButton label={confirmLabel} destructive={destructive} busy={busy} onPress={onConfirm} />
      </View>
    </Dialog>
  );
}

const styles = StyleSheet.create({ buttons: { flexDirection: "row", gap: 12 } });
