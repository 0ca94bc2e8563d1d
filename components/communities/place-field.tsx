import { ActivityIndicator, StyleSheet, Text, View } from "react-native";

import type { GeoPlace } from "@/people/communities-api";
import { locationLabel } from "@/people/community-draft";
import { FieldNote, FormField } from "@/shell/ui/form-field";
import { TextField } from "@/shell/ui/text-field";
import { fonts, hitTarget, radius } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";
import { useTheme } from "@/shell/ui/use-theme";

type Props = {
  text: string;
  onChange: (text: string) => void;
  chosen: GeoPlace | null;
  searching: boolean;
  suggestions: readonly GeoPlace[];
  onPick: (place: GeoPlace) => void;
  readOnly: boolean;
};

/** Where the community is: typed, then picked from what the portal knows by that name. */
export function PlaceField({ text, onChange, chosen, searching, suggestions, onPick, readOnly }: Props) {
  const { colors } = useTheme();
  return (
    <FormField label="Город">
      <TextField
        aria-label="Город общины"
        placeholder="Начните вводить название"
        value={text}
        onChangeText={onChange}
        autoCorrect={false}
        readOnly={readOnly}
      />
      {chosen ? <FieldNote>{`Выбрано: ${locationLabel(chosen)}`}</FieldNote> : null}
      {suggestions.length > 0 ? (
        <View style={[styles.list, { borderColor: colors.glassBorder, backgroundColor: colors.glass }]}>
          {suggestions.map((place, index) => {
            const name = place.displayName ?? place.city;
            return (
              <Touchable
                key={`${place.lat} ${place.lon} ${name}`}
                aria-label={name}
                onPress={() => onPick(place)}
                style={[styles.place, index > 0 && [styles.next, { borderTopColor: colors.glassBorder }]]}
              >
                <Text numberOfLines={2} style={[styles.name, { color: colors.text0 }]}>
                  {name}
                </Text>
              </Touchable>
            );
          })}
        </View>
      ) : null}
      {/* Below the list, which must not move while one of its places is being pressed. */}
      {searching ? (
        <View style={styles.searching}>
          <ActivityIndicator size="small" color={colors.magenta} />
          <FieldNote>Ищем город…</FieldNote>
        </View>
      ) : null}
      <FieldNote>Необязательно, но без города общину не найдут на карте и в поиске по городу.</FieldNote>
    </FormField>
  );
}

const styles = StyleSheet.create({
  searching: { flexDirection: "row", alignItems: "center", gap: 8 },
  list: { borderWidth: 1, borderRadius: radius.sm, overflow: "hidden" },
  place: { minHeight: hitTarget, justifyContent: "center", paddingHorizontal: 14, paddingVertical: 8 },
  next: { borderTopWidth: StyleSheet.hairlineWidth },
  name: { fontFamily: fonts.bodyMedium, fontSize: 15, lineHeight: 20 },
});
