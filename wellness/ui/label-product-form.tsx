/*
 * Takes the product name from the package and sends it with the barcode, the ingredients text and
 * the label photo out of the answer it was given. The typed text is trimmed on each render, and
 * the trimmed value both decides whether the button is enabled and goes into the request. A press
 * runs through the single-action hook, whose busy flag also makes the field read-only. Success
 * hands over to the parent through onSent, while a failure leaves the typed name in place for
 * another try.
 */
import { useState } from "react";
import { StyleSheet, Text } from "react-native";

import { describeScanError } from "../scan-errors";
import type { LabelAnswer } from "../use-label-shot";
import { createWellnessApi } from "../wellness-api";

import { WELLNESS_PRODUCT_NAME_MAX } from "@/contracts/wellness";
import { logErrorDetails } from "@/shell/api/error-text";
import { useSession } from "@/shell/session/session-context";
import { Card } from "@/shell/ui/card";
import { InlineError } from "@/shell/ui/inline-error";
import { PrimaryButton } from "@/shell/ui/primary-button";
import { TextField } from "@/shell/ui/text-field";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";
import { useLateFailure } from "@/shell/use-late-failure";
import { useSingleAction } from "@/shell/use-single-action";

type Props = { barcode: string; answer: LabelAnswer; onSent: () => void };

/** Proposes the product for the portal's base. Its ingredients are read already, only the name is missing. */
export function LabelProductForm({ barcode, answer, onSent }: Props) {
  const { colors } = useTheme();
  const { api } = useSession();
  const [text, setText] = useState("");
  const [failure, setFailure] = useState<string | null>(null);
  const { busy, run } = useSingleAction();
  const tellLate = useLateFailure("Продукт не отправлен");
  // "  Ягодка " is sent as "Ягодка", and a name of spaces alone becomes "", which keeps the button
  // disabled. The length limit applies to the untrimmed text, so the trimmed name can't exceed it.
  const name = text.trim();

  const send = async () => {
    // An error from the previous attempt goes away before the new one starts.
    setFailure(null);
    const { ingredientsRaw, imageDataUrl } = answer;
    try {
      await createWellnessApi(api).createProduct({
        barcode,
        name,
        ingredientsRaw,
        labelImageDataUrl: imageDataUrl,
      });
      onSent();
    } catch (error) {
      logErrorDetails("app/wellness/label/[barcode]", error);
      const { message } = describeScanError(error);
      // tellLate gets the first say. The inline message is set only when it returns a falsy value,
      // so a failure it has taken over isn't stored here too.
      if (!tellLate(error, message)) setFailure(message);
    }
  };
  return (
    <Card style={styles.card}>
      <Text role="heading" style={[styles.title, { color: colors.text0 }]}>
        Добавить продукт в базу
      </Text>
      <Text style={[styles.text, { color: colors.text1 }]}>
        Состав уже прочитан. Назовите продукт так, как написано на упаковке, — и следующий человек найдёт его
        по штрихкоду.
      </Text>
      <TextField
        aria-label="Название продукта с упаковки"
        value={text}
        onChangeText={setText}
        editable={!busy}
        maxLength={WELLNESS_PRODUCT_NAME_MAX}
        placeholder="Например: Мармелад «Ягодка»"
      />
      {failure ? <InlineError message={failure} /> : null}
      <PrimaryButton
        label="Отправить на проверку"
        busy={busy}
        disabled={name === ""}
        onPress={() => run(send)}
      />
    </Card>
  );
}

const styles = StyleSheet.create({
  card: { gap: 12 },
  title: { fontFamily: fonts.bodyBold, fontSize: 16, lineHeight: 22 },
  text: { fontFamily: fonts.body, fontSize: 14, lineHeight: 20 },
});
