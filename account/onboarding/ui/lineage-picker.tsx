import { StyleSheet, Text, View } from "react-native";

import { lineagesByGroup, type LineageId } from "@/contracts/lineages";
import { OptionChips } from "@/shell/ui/option-chips";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

type Props = { value: LineageId | ""; onChange: (lineage: LineageId) => void; disabled?: boolean };

export function LineagePicker({ value, onChange, disabled = false }: Props) {
  const { colors } = useTheme();
  return (
    <View style={styles.picker}>
      <Text role="heading" style={[styles.title, { color: colors.text0 }]}>
        К какой линии вы принадлежите?
      </Text>
      <Text style={[styles.text, { color: colors.text1 }]}>
        По ответам ваша группа — Вайшнав. Выберите своё общество, матх или паривар — Образование и Музыка
        будут показывать материалы вашей традиции. Можно пропустить и указать позже в профиле на сайте.
      </Text>
      {lineagesByGroup().map(({ group, label, items }) => (
        <OptionChips
          key={group}
          label={label}
          options={items.map(({ id, shortLabel }) => ({ value: id, label: shortLabel }))}
          value={value}
          onChange={onChange}
          disabled={disabled}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  picker: { gap: 16 },
  title: { fontFamily: fonts.bodyBold, fontSize: 18, lineHeight: 24 },
  text: { fontFamily: fonts.body, fontSize: 15, lineHeight: 22 },
});
