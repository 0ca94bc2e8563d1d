/*
 * Puts the number of found candidates between two buttons, one to the deck and one that changes
 * the density. The toolbar keeps no state: `columns` comes from the caller, a tap goes back to it,
 * and the next render shows the new label and icon.
 */
import type { ReactNode } from "react";
import { StyleSheet, Text, View } from "react-native";

import type { GridDensity } from "../../deck-preferences";
import { DeckIcon, GridIcon } from "../../ui/icons";
import { densityLabel, nextDensity } from "../feed";

import { fonts, hitTarget, radius } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";
import { useTheme } from "@/shell/ui/use-theme";

type Props = {
  /** So many candidates were found. */
  total: number;
  /**
   * The density shown now. Label and icon are both derived from it and speak of the next one.
   */
  columns: GridDensity;
  onOpenDeck: () => void;
  onChangeDensity: () => void;
};

/** Leads from the grid to the deck, and to a grid of other tiles. */
export function FeedToolbar({ total, columns, onOpenDeck, onChangeDensity }: Props) {
  const { colors } = useTheme();
  // With 2 columns the button says "Плотнее" and its icon gets 3 cells; with 3 columns it says
  // "Крупнее" and gets 2. Both have to point the same way.
  return (
    <View style={styles.row}>
      <ToolButton label="Свайпами" icon={<DeckIcon color={colors.text0} />} onPress={onOpenDeck} />
      <Text style={[styles.found, { color: colors.text1 }]}>{`Найдено: ${total}`}</Text>
      <ToolButton
        label={densityLabel(columns)}
        icon={<GridIcon cells={nextDensity(columns)} color={colors.text0} />}
        onPress={onChangeDensity}
      />
    </View>
  );
}

/**
 * The label serves as visible text and as the name for screen readers, so the two can't differ.
 */
function ToolButton({ label, icon, onPress }: { label: string; icon: ReactNode; onPress: () => void }) {
  const { colors } = useTheme();
  return (
    <Touchable
      aria-label={label}
      onPress={onPress}
      style={[styles.tool, { borderColor: colors.glassBorder, backgroundColor: colors.glass }]}
    >
      {icon}
      <Text maxFontSizeMultiplier={1.3} style={[styles.label, { color: colors.text1 }]}>
        {label}
      </Text>
    </Touchable>
  );
}

/**
 * The count takes whatever width the buttons leave and centres itself in it.
 */
const styles = StyleSheet.create({
  row: { flexDirection: "row", alignItems: "center", gap: 12 },
  found: { flex: 1, textAlign: "center", fontFamily: fonts.bodyMedium, fontSize: 14, lineHeight: 20 },
  tool: {
    minWidth: 84,
    minHeight: hitTarget + 12,
    alignItems: "center",
    justifyContent: "center",
    gap: 4,
    paddingHorizontal: 10,
    borderWidth: 1,
    borderRadius: radius.sm,
    overflow: "hidden",
  },
  label: { fontFamily: fonts.bodySemiBold, fontSize: 12, lineHeight: 16 },
});
