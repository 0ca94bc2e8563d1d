import { useState, type ReactNode } from "react";
import { StyleSheet, View } from "react-native";

import { UnionButton } from "../../ui/union-button";
import { FieldLabel } from "./field-label";

import { InlineError } from "@/shell/ui/inline-error";
import { TextField } from "@/shell/ui/text-field";

type RowProps = {
  label: string;
  hint: string;
  /** Why the numbers can't be taken. */
  message: string | null;
  onApply: () => void;
  children: ReactNode;
};

/** Numbers that count once the member says so: half a number would be saved otherwise. */
export function NumberRow({ label, hint, message, onApply, children }: RowProps) {
  return (
    <View style={styles.field}>
      <FieldLabel label={label} hint={hint} />
      <View style={styles.row}>
        {children}
        <UnionButton kind="secondary" label="Применить" onPress={onApply} />
      </View>
      {message === null ? null : <InlineError message={message} />}
    </View>
  );
}

/** The text of its field: the saved number, until the member types. */
export function useNumberText(saved: number | null): [string, (text: string) => void] {
  const [typed, setTyped] = useState<string | null>(null);
  return [typed ?? (saved ? String(saved) : ""), setTyped];
}

type FieldProps = {
  label: string;
  placeholder: string;
  value: string;
  saved: number | null;
  onChange: (text: string) => void;
  onSubmit: () => void;
  invalid: boolean;
};

export function NumberField({ label, saved, onChange, onSubmit, ...rest }: FieldProps) {
  return (
    <TextField
      {...rest}
      aria-label={label}
      isKept={rest.value === String(saved)}
      inputMode="numeric"
      enterKeyHint="done"
      maxLength={3}
      onChangeText={onChange}
      onSubmitEditing={onSubmit}
      style={styles.number}
    />
  );
}

const styles = StyleSheet.create({
  field: { gap: 10 },
  row: { flexDirection: "row", gap: 8 },
  // A browser's field has a width of its own otherwise.
  number: { flexGrow: 1, flexShrink: 1, flexBasis: 0, minWidth: 0 },
});
