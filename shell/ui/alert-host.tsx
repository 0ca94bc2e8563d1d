import { StyleSheet, View } from "react-native";

import { Dialog, DialogButton, DialogText } from "./dialog";

import { usePendingAlert } from "@/platform/alert";
import { alertButtons, backOutButton, type AlertButton } from "@/platform/alert-buttons";

/** Draws the app's alerts, one after the other. They wait while a call lies on top. */
export function AlertHost({ waits = false }: { waits?: boolean }) {
  const pending = usePendingAlert();
  const { title, message } = pending?.request ?? { title: "" };
  const buttons = pending ? alertButtons(pending.request) : [];
  const answer = (button: AlertButton | undefined) => {
    if (!button) return;
    pending?.close();
    button.onPress?.();
  };
  return (
    <Dialog visible={pending !== null && !waits} label={title} onClose={() => answer(backOutButton(buttons))}>
      <DialogText title={title} message={message} />
      <View style={buttons.length > 2 ? styles.column : styles.row}>
        {buttons.map((button, index) => (
          <DialogButton
            key={index}
            label={button.text}
            destructive={button.style === "destructive"}
            onPress={() => answer(button)}
          />
        ))}
      </View>
    </Dialog>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", gap: 12 },
  column: { gap: 8 },
});
