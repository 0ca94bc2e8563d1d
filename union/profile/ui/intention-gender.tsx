import { StyleSheet, View } from "react-native";

import type { LabelledOption } from "../../labels";
import { oppositeGender, type SoughtGender } from "../intentions";
import { ChoiceChips } from "./choice-chips";

import { CheckRow } from "@/shell/ui/check-row";
import { FieldNote } from "@/shell/ui/form-field";

const GENDERS: readonly LabelledOption<SoughtGender>[] = [
  { value: "male", label: "Только мужчин" },
  { value: "female", label: "Только женщин" },
];

type Props = {
  /** Empty while the account doesn't tell it. */
  viewerGender: string | null;
  value: SoughtGender | null;
  onChange: (value: SoughtGender | null) => void;
};

/** Whom the member looks for to start a family; null is for anyone. */
export function IntentionGender({ viewerGender, value, onChange }: Props) {
  if (!viewerGender) {
    return (
      <ChoiceChips
        label="Кого искать для создания семьи"
        hint="Пол в вашем аккаунте не указан, поэтому подставить его автоматически мы не можем. Не выбрано — пол не важен."
        options={GENDERS}
        value={value}
        onChange={onChange}
      />
    );
  }
  const sought = oppositeGender(viewerGender);
  return (
    <View style={styles.choice}>
      <CheckRow
        label={sought === "male" ? "Искать только мужчин" : "Искать только женщин"}
        checked={value === sought}
        onChange={(checked) => onChange(checked ? sought : null)}
      />
      <FieldNote>Сужает и вашу ленту, и чужие: вы не попадёте к тем, кто ищет другой пол.</FieldNote>
    </View>
  );
}

const styles = StyleSheet.create({ choice: { gap: 8 } });
