/*
 * Draws one labelled profile text with its hint and, when room runs short, a counter beside the
 * label. It keeps no text of its own: the value comes from the parent, and each edit goes back
 * through onChange.
 */
import type { Ref } from "react";
import { StyleSheet, Text, type TextInput } from "react-native";

import { remainingChars, shouldShowCounter } from "../profile-rules";

import { FieldNote, FormField } from "@/shell/ui/form-field";
import { TextField } from "@/shell/ui/text-field";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

type Props = {
  ref?: Ref<TextInput>;
  label: string;
  value: string;
  onChange: (text: string) => void;
  /**
   * Serves both as the input's maxLength and as the base of the counter, so the two can't
   * disagree.
   */
  limit: number;
  editable: boolean;
  invalid: boolean;
  isKept: boolean;
  placeholder: string;
  hint: string;
  multiline?: boolean;
  /**
   * Compared with undefined, so a height of 0 would still be applied.
   */
  minHeight?: number;
};

/** A field of the profile, which counts what is left of its room once that runs short. */
export function Field({
  ref,
  label,
  value,
  onChange,
  limit,
  editable,
  invalid,
  isKept,
  placeholder,
  hint,
  multiline = false,
  minHeight,
}: Props) {
  const { colors } = useTheme();
  // Works on the text as typed, before any trimming, just as maxLength does.
  const counter = shouldShowCounter(value, limit) ? (
    <Text style={[styles.counter, { color: colors.text1 }]}>{remainingChars(value, limit)}</Text>
  ) : null;
  return (
    <FormField label={label} aside={counter}>
      <TextField
        ref={ref}
        aria-label={label}
        invalid={invalid}
        isKept={isKept}
        placeholder={placeholder}
        value={value}
        onChangeText={onChange}
        maxLength={limit}
        readOnly={!editable}
        multiline={multiline}
        style={[multiline && styles.story, minHeight !== undefined && { minHeight }]}
      />
      <FieldNote>{hint}</FieldNote>
    </FormField>
  );
}

const styles = StyleSheet.create({
  // However long the text grows, its counter stays in sight.
  story: { maxHeight: 300 },
  counter: { fontFamily: fonts.mono, fontSize: 13, lineHeight: 18 },
});
