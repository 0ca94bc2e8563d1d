/*
 * Holds an optional note and sends it through `onSend`, showing how many characters and how many
 * requests remain. A success empties the note, while a failure keeps it and shows an error above
 * the button. Once the daily count is known to be zero, the field is read-only, the button is
 * disabled and the notice of the limit replaces any error.
 */
import { useState } from "react";
import { StyleSheet, Text, View } from "react-native";

import { showRemainingToday } from "../contact-requests";
import { PERSON_SCREEN } from "../use-person";

import { screenErrorText } from "@/shell/api/error-text";
import { confirmTap } from "@/shell/ui/haptics";
import { InlineError } from "@/shell/ui/inline-error";
import { PrimaryButton } from "@/shell/ui/primary-button";
import { TextField } from "@/shell/ui/text-field";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";
import { useLateFailure } from "@/shell/use-late-failure";
import { useSingleAction } from "@/shell/use-single-action";

/**
 * Both the cap of the field and the base of the counter: a note of 120 leaves 380. `length` counts
 * UTF-16 units, so many emoji take two or more.
 */
const NOTE_MAX_LENGTH = 500;

type Props = {
  /** Null when it isn't known. */
  remainingToday: number | null;
  /**
   * Has to reject when sending fails, because a resolved promise clears the note.
   */
  onSend: (message: string) => Promise<void>;
};

/** Asks for the contacts. What was typed stays until the request is sent. */
export function PersonRequestForm({ remainingToday, onSend }: Props) {
  const { colors } = useTheme();
  const { busy, run } = useSingleAction();
  const tellLate = useLateFailure("Запрос контакта не отправлен");
  const [note, setNote] = useState("");
  const [error, setError] = useState<string | null>(null);
  // Only a known zero blocks the form. Null, the unknown count, leaves it open and shows no
  // number.
  const used = remainingToday === 0;
  const hint = [styles.hint, { color: colors.text1 }];

  async function send(): Promise<void> {
    confirmTap();
    setError(null);
    // Both outcomes are handled in one `then`, so `send` itself resolves even after a failed
    // request, and `run` sees no rejection from it.
    await onSend(note).then(
      () => setNote(""),
      (failure: unknown) => {
        const text = screenErrorText(PERSON_SCREEN, failure, "Не удалось отправить запрос");
        setError(text);
        // Gets the same words as the inline error, so the two can't tell different stories about
        // one failure.
        tellLate(failure, text);
      },
    );
  }

  // The field is read-only while busy, so nothing can be typed during sending that the clearing
  // after a success would then wipe out.
  return (
    <>
      <View style={styles.writing}>
        <TextField
          aria-label="Сообщение к запросу контакта"
          placeholder="Например: ищу повара на программу в Москве 20 сентября"
          multiline
          maxLength={NOTE_MAX_LENGTH}
          value={note}
          onChangeText={setNote}
          readOnly={used || busy}
        />
        <Text style={hint}>Необязательно. Осталось символов: {NOTE_MAX_LENGTH - note.length}</Text>
      </View>
      {used ? (
        <Text style={[styles.used, { color: colors.text0 }]}>
          Лимит запросов на сегодня исчерпан. Попробуйте завтра.
        </Text>
      ) : null}
      {error === null || used ? null : <InlineError message={error} />}
      <PrimaryButton
        label="Отправить запрос"
        spokenLabel="Отправить запрос контакта"
        busy={busy}
        disabled={used}
        onPress={() => run(send)}
      />
      {remainingToday && showRemainingToday(remainingToday) ? (
        <Text style={hint}>Сегодня можно отправить ещё {remainingToday}.</Text>
      ) : null}
    </>
  );
}

const styles = StyleSheet.create({
  writing: { gap: 6 },
  hint: { fontFamily: fonts.body, fontSize: 13, lineHeight: 18 },
  used: { fontFamily: fonts.bodyMedium, fontSize: 14, lineHeight: 20 },
});
