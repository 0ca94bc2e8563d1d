import { useState } from "react";
import { StyleSheet, View } from "react-native";

import { usePendingAlert, type AlertButton, type PendingAlert } from "../alert";
import { Dialog, DialogButton, DialogText } from "./dialog";

/** Draws the app's alerts, one after the other. News waits while a call lies on top. */
export function AlertHost({ newsWaits = false }: { newsWaits?: boolean }) {
  const pending = usePendingAlert(newsWaits);
  const [shown, setShown] = useState(pending);
  if (pending && shown !== pending) setShown(pending);
  // A dialog of its own for each: the second half of a double press would answer the next one unread.
  return shown && <Alert key={shown.id} {...shown} visible={pending !== null} />;
}

const CLOSE: AlertButton = { text: "OK" };

function Alert({ request, close, visible }: PendingAlert & { visible: boolean }) {
  const { title, message, isAskedFor } = request;
  const buttons = request.buttons?.length ? request.buttons : [CLOSE];
  const answer = (button: AlertButton) => {
    close();
    button.onPress?.();
  };
  /** Where the member has to choose there is no backing out. */
  const backOut = () => {
    const button = buttons.length === 1 ? buttons[0] : buttons.find(({ style }) => style === "cancel");
    if (button) answer(button);
  };
  return (
    <Dialog visible={visible} label={title} comesByItself={!isAskedFor} onClose={backOut}>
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
