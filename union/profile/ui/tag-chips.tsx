import type { ReactNode } from "react";
import { StyleSheet, Text, View } from "react-native";

import type { LabelledOption } from "../../labels";
import { normalizeTag } from "../profile-draft";
import { FieldLabel } from "./field-label";

import { Chip, ChipRow } from "@/shell/ui/chip";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

export type TagGroup = { title: string; options: readonly LabelledOption[] };

type Props = {
  label: string;
  hint?: string | null;
  options: readonly LabelledOption[] | readonly TagGroup[];
  /** As they are stored: presets and the member's own words together. */
  selected: readonly string[];
  /** Gets a preset's text, or one of `selected` to be taken away. */
  onToggle: (tag: string) => void;
  /** Where the member adds a word of their own. */
  children?: ReactNode;
};

/** Tags to pick, and below them those that the member thought of. */
export function TagChips({ label, hint, options, selected, onToggle, children }: Props) {
  const groups = isGrouped(options) ? options : [{ title: "", options }];
  const presets = new Set(groups.flatMap((group) => group.options.map(({ value }) => normalizeTag(value))));
  const chosen = new Set(selected.map(normalizeTag));
  const own = selected.filter((tag) => !presets.has(normalizeTag(tag)));
  return (
    <View style={styles.field}>
      <FieldLabel label={label} hint={hint} />
      {groups.map((group) => (
        <TagBlock key={group.title} title={group.title}>
          {group.options.map((option) => (
            <Chip
              key={option.value}
              role="checkbox"
              label={option.label}
              selected={chosen.has(normalizeTag(option.value))}
              onPress={() => onToggle(option.value)}
              fill="bg1"
            />
          ))}
        </TagBlock>
      ))}
      {own.length > 0 ? (
        <TagBlock title="Свои">
          {own.map((tag, index) => (
            <Chip
              // The next one moves into the place of one that goes, and is another chip.
              key={`${index} ${tag}`}
              role="checkbox"
              label={`${tag} ✕`}
              selected
              onPress={() => onToggle(tag)}
            />
          ))}
        </TagBlock>
      ) : null}
      {children}
    </View>
  );
}

function isGrouped(options: Props["options"]): options is readonly TagGroup[] {
  const [first] = options;
  return first !== undefined && "title" in first;
}

function TagBlock({ title, children }: { title: string; children: ReactNode }) {
  const { colors } = useTheme();
  return (
    <View style={styles.block}>
      {title ? <Text style={[styles.title, { color: colors.text1 }]}>{title}</Text> : null}
      <ChipRow>{children}</ChipRow>
    </View>
  );
}

const styles = StyleSheet.create({
  field: { gap: 12 },
  block: { gap: 8 },
  title: { fontFamily: fonts.bodySemiBold, fontSize: 13, lineHeight: 18 },
});
