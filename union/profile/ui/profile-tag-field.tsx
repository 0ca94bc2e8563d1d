import { useState } from "react";
import { StyleSheet, View } from "react-native";

import type { LabelledOption } from "../../labels";
import { UnionButton } from "../../ui/union-button";
import { canAddCustomTag, MAX_CUSTOM_TAG_LENGTH, toggleTag } from "../profile-draft";
import { TagChips, type TagGroup } from "./tag-chips";

import { TextField } from "@/shell/ui/text-field";

/** In letters: a longer placeholder would be cut, so its field has a line to itself. */
const LONGEST_BESIDE_BUTTON = 20;

type Props = {
  label: string;
  hint?: string;
  options: readonly LabelledOption[] | readonly TagGroup[];
  selected: readonly string[];
  onChange: (tags: string[]) => void;
  /** Of the line for the member's own words. */
  placeholder: string;
};

/** Tags to pick, and a line to add others. */
export function ProfileTagField({ options, selected, onChange, placeholder, ...label }: Props) {
  const [text, setText] = useState("");
  const presets = options.flatMap((option) => ("options" in option ? option.options : [option]));
  const canAdd = canAddCustomTag(text, selected, presets);

  const add = () => {
    if (!canAdd) return;
    onChange(toggleTag(selected, text));
    setText("");
  };
  return (
    <TagChips
      {...label}
      options={options}
      selected={selected}
      onToggle={(tag) => onChange(toggleTag(selected, tag))}
    >
      <View style={styles.row}>
        <TextField
          aria-label={`Свой вариант: ${placeholder}`}
          placeholder={placeholder}
          value={text}
          onChangeText={setText}
          onSubmitEditing={add}
          // More may follow.
          submitBehavior="submit"
          enterKeyHint="done"
          maxLength={MAX_CUSTOM_TAG_LENGTH}
          style={[styles.word, placeholder.length > LONGEST_BESIDE_BUTTON && styles.line]}
        />
        <UnionButton kind="secondary" label="Добавить" disabled={!canAdd} onPress={add} />
      </View>
    </TagChips>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", flexWrap: "wrap", gap: 8 },
  word: { flexGrow: 1, flexShrink: 1, flexBasis: 0, minWidth: 120 },
  line: { flexBasis: "100%" },
});
