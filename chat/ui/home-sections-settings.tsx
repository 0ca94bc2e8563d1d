/*
 * Draws a switch for each optional section of the chats tab. The list of sections gives the order
 * and the words, and the shared store gives the state. A switch changes nothing by itself: it
 * sends its choice to the store, and the new state comes back through the hook. The spoken label
 * adds where the section stands, as its bare name would say too little without the heading.
 */
import { StyleSheet, Text, View } from "react-native";

import { HOME_SECTIONS, homeSectionsStore, useHomeSections } from "../home-sections";

import { SwitchRow } from "@/shell/ui/switch-row";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

/** The switches of the optional sections above the conversations. */
export function HomeSectionsSettings() {
  const { colors } = useTheme();
  // Read from the store and not kept here, so a choice made elsewhere shows at once.
  const switches = useHomeSections();
  return (
    <View style={styles.settings}>
      <View style={styles.intro}>
        <Text role="heading" style={[styles.title, { color: colors.text1 }]}>
          Главная (Чаты)
        </Text>
        <Text style={[styles.note, { color: colors.text1 }]}>
          Что показывать над списком бесед. Выбор хранится на этом телефоне.
        </Text>
      </View>
      {HOME_SECTIONS.map((section) => (
        <SwitchRow
          key={section.key}
          label={section.label}
          spokenLabel={`${section.label} на главной`}
          note={section.note}
          on={switches[section.key]}
          onChange={(on) => void homeSectionsStore.set(section.key, on)}
          style={[styles.row, { borderTopColor: colors.glassBorder }]}
        />
      ))}
    </View>
  );
}

/**
 * Each row has its line on top, so the first one is also parted from the intro.
 */
const styles = StyleSheet.create({
  settings: { gap: 8 },
  intro: { gap: 6, paddingHorizontal: 16, paddingBottom: 8 },
  title: {
    fontFamily: fonts.bodyBold,
    fontSize: 13,
    lineHeight: 18,
    letterSpacing: 0.6,
    textTransform: "uppercase",
  },
  row: { paddingHorizontal: 16, borderTopWidth: StyleSheet.hairlineWidth },
  note: { fontFamily: fonts.body, fontSize: 13, lineHeight: 18 },
});
