import { StyleSheet, Text, View } from "react-native";

import { HOME_SECTION_VIEWS } from "./home-section-views";

import { HOME_SECTIONS, homeSectionsStore, useHomeSections, type HomeSection } from "@/chat/home-sections";
import { fonts, hitTarget } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";
import { useTheme } from "@/shell/ui/use-theme";

/** The switches of the optional sections above the conversations. */
export function HomeSectionsSettings() {
  const { colors } = useTheme();
  const switches = useHomeSections();
  const sections = HOME_SECTIONS.filter(({ key }) => HOME_SECTION_VIEWS[key]);
  return (
    <View style={styles.settings}>
      <View style={styles.intro}>
        <Text role="heading" style={[styles.title, { color: colors.text1 }]}>
          Главная (Чаты)
        </Text>
        <Text style={[styles.note, { color: colors.text1 }]}>
          {sections.length > 0
            ? "Что показывать над списком бесед. Выбор хранится на этом телефоне."
            : "Выбирать пока не из чего. Разделы, которые можно показать над списком бесед, появятся здесь."}
        </Text>
      </View>
      {sections.map((section) => (
        <SectionSwitch
          key={section.key}
          section={section}
          on={switches[section.key]}
          onChange={(on) => void homeSectionsStore.set(section.key, on)}
        />
      ))}
    </View>
  );
}

type SwitchProps = { section: HomeSection; on: boolean; onChange: (on: boolean) => void };

/** The whole row is the switch: it is easier to hit than its end. */
function SectionSwitch({ section: { label, note }, on, onChange }: SwitchProps) {
  const { colors } = useTheme();
  return (
    <Touchable
      role="switch"
      aria-label={`${label} на главной`}
      accessibilityHint={note}
      aria-checked={on}
      onPress={() => onChange(!on)}
      style={[styles.row, { borderTopColor: colors.glassBorder }]}
    >
      <View style={styles.texts}>
        <Text style={[styles.label, { color: colors.text0 }]}>{label}</Text>
        <Text style={[styles.note, { color: colors.text1 }]}>{note}</Text>
      </View>
      <View style={[styles.track, { backgroundColor: on ? colors.magenta : colors.text2 }, on && styles.on]}>
        <View style={[styles.thumb, { backgroundColor: colors.bg0 }]} />
      </View>
    </Touchable>
  );
}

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
  row: {
    flexDirection: "row",
    alignItems: "center",
    gap: 16,
    minHeight: hitTarget + 16,
    paddingHorizontal: 16,
    paddingVertical: 12,
    borderTopWidth: StyleSheet.hairlineWidth,
  },
  texts: { flex: 1, gap: 4 },
  label: { fontFamily: fonts.bodySemiBold, fontSize: 16, lineHeight: 22 },
  note: { fontFamily: fonts.body, fontSize: 13, lineHeight: 18 },
  track: { width: 48, height: 28, padding: 3, borderRadius: 14 },
  on: { alignItems: "flex-end" },
  thumb: { width: 22, height: 22, borderRadius: 11 },
});
