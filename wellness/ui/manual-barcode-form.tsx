/*
 * Lets a member type a barcode and passes it on once the rules accept it. The text is the only
 * state; whether it is ready or invalid, and which hint goes with it, is worked out from it on
 * each render. The button and the keyboard's submit key share one handler. Focus changes are
 * reported to the parent, which can rearrange the screen around the keyboard.
 */
import { useEffect, useEffectEvent, useState } from "react";
import { StyleSheet, Text, View } from "react-native";

import { readManualBarcode } from "../barcode-rules";

import { PrimaryButton } from "@/shell/ui/primary-button";
import { TextField } from "@/shell/ui/text-field";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

type Props = {
  onSubmit: (barcode: string) => void;
  busy?: boolean;
  onFocusChange?: (focused: boolean) => void;
};

/** For a code that no camera reads, or a member who wants none. */
export function ManualBarcodeForm({ onSubmit, busy = false, onFocusChange }: Props) {
  const { colors } = useTheme();
  const [text, setText] = useState("");
  const state = readManualBarcode(text);
  // A field that goes while it has the focus doesn't tell that it lost it.
  const loseFocus = useEffectEvent(() => onFocusChange?.(false));
  // With the empty list the cleanup runs on unmount, and the effect event then calls the handler
  // of the latest render. The parent may therefore get false without a true before it, and has to
  // accept that.
  useEffect(() => () => loseFocus(), []);
  const isInvalid = state.kind === "invalid";
  // Not every state carries a hint, so the "in" check narrows the union before it is read.
  const hint = "hint" in state ? state.hint : undefined;
  const submit = () => {
    // The keyboard's submit key doesn't pass through the button, so the button's disabled
    // condition has to be checked here again. The barcode comes from the parsed state, not from
    // the raw text.
    if (state.kind === "ready" && !busy) onSubmit(state.barcode);
  };
  return (
    <View style={styles.form}>
      <Text style={[styles.title, { color: colors.text0 }]}>
        Код не читается — наберите цифры под полосками
      </Text>
      <TextField
        aria-label="Штрихкод товара, только цифры"
        accessibilityHint={hint}
        value={text}
        onChangeText={setText}
        editable={!busy}
        inputMode="numeric"
        enterKeyHint="search"
        maxLength={20}
        placeholder="4600680000596"
        onSubmitEditing={submit}
        onFocus={() => onFocusChange?.(true)}
        onBlur={() => onFocusChange?.(false)}
        style={[styles.input, { borderColor: isInvalid ? colors.danger : colors.glassBorder }]}
      />
      {hint ? (
        <Text
          accessibilityLiveRegion="polite"
          style={[styles.hint, { color: isInvalid ? colors.danger : colors.text1 }]}
        >
          {hint}
        </Text>
      ) : null}
      <PrimaryButton
        label={busy ? "Проверяем…" : "Проверить состав"}
        busy={busy}
        spins={false}
        disabled={state.kind !== "ready"}
        onPress={submit}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  form: { gap: 10 },
  title: { fontFamily: fonts.bodySemiBold, fontSize: 14, lineHeight: 20 },
  input: { fontFamily: fonts.mono, fontSize: 17 },
  hint: { fontFamily: fonts.body, fontSize: 13, lineHeight: 18 },
});
