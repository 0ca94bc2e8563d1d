/*
 * Offers the goals as a sideways strip of chips, several of which can be chosen at once. The
 * selection belongs to the caller: a tap hands over a complete new array through `onChange`, and
 * the chips change when that comes back as `selected`.
 */
import { ScrollView, StyleSheet } from "react-native";

import { INTENTION_LABELS } from "../../labels";
import { INTENTION_TYPES, type IntentionType, type RecommendationsPage } from "../../records";

import { Chip } from "@/shell/ui/chip";

type Props = {
  /** In the order in which they were chosen; none of them stands for all. */
  selected: readonly IntentionType[];
  /** How many candidates each goal has. */
  counts: RecommendationsPage["intentionCounts"];
  onChange: (selected: IntentionType[]) => void;
};

/** Narrows the feed to those who look for the same. */
export function IntentionFilter({ selected, counts, onChange }: Props) {
  // With family chosen, a tap on service gives family, service; another on family leaves service.
  // Taking away the last one leaves an empty array, which selects the chip for all goals again.
  const toggle = (type: IntentionType) =>
    onChange(selected.includes(type) ? selected.filter((other) => other !== type) : [...selected, type]);
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      style={styles.strip}
      contentContainerStyle={styles.row}
    >
      <Chip
        role="checkbox"
        {...withCount("Все цели", counts?.all)}
        selected={selected.length === 0}
        onPress={() => onChange([])}
      />
      {INTENTION_TYPES.map((type) => (
        <Chip
          key={type}
          role="checkbox"
          {...withCount(INTENTION_LABELS[type], counts?.[type])}
          selected={selected.includes(type)}
          onPress={() => toggle(type)}
        />
      ))}
    </ScrollView>
  );
}

/**
 * Zero is still shown as a count; only a missing one leaves the label bare. The spoken form puts
 * words in place of the dot.
 */
function withCount(label: string, count: number | undefined): { label: string; spokenLabel?: string } {
  if (count === undefined) return { label };
  return { label: `${label} · ${count}`, spokenLabel: `${label}, анкет: ${count}` };
}

/**
 * A ScrollView grows and shrinks by default, and would take height from what stands beside it in a
 * column.
 */
const styles = StyleSheet.create({
  strip: { flexGrow: 0, flexShrink: 0 },
  row: { gap: 8, paddingHorizontal: 16 },
});
