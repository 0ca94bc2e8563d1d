import { ActivityIndicator, StyleSheet, Text, View } from "react-native";

import type { GeoPlace } from "../communities-api";

import { FieldNote } from "@/shell/ui/form-field";
import { fonts, hitTarget, radius } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";
import { useTheme } from "@/shell/ui/use-theme";

type Props = {
  places: readonly GeoPlace[];
  searching: boolean;
  /** What tells the place from others, the second text by the way. */
  describe: (place: GeoPlace) => readonly [name: string, details?: string];
  onPick: (place: GeoPlace) => void;
};

/** Below the field in which a town is typed: those that the portal knows by that name. */
export function FoundPlaces({ places, searching, describe, onPick }: Props) {
  const { colors } = useTheme();
  return (
    <>
      {places.length > 0 ? (
        <View
          role="list"
          style={[styles.list, { borderColor: colors.glassBorder, backgroundColor: colors.glass }]}
        >
          {places.map((place, index) => {
            const [name, details] = describe(place);
            return (
              <Touchable
                key={`${place.lat} ${place.lon} ${name}`}
                aria-label={details ? `${name}, ${details}` : name}
                onPress={() => onPick(place)}
                style={[styles.place, index > 0 && [styles.next, { borderTopColor: colors.glassBorder }]]}
              >
                <Text numberOfLines={2} style={[styles.name, { color: colors.text0 }]}>
                  {name}
                </Text>
                {details ? <FieldNote>{details}</FieldNote> : null}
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
    </>
  );
}

const styles = StyleSheet.create({
  searching: { flexDirection: "row", alignItems: "center", gap: 8 },
  list: { borderWidth: 1, borderRadius: radius.sm, overflow: "hidden" },
  place: { minHeight: hitTarget, justifyContent: "center", paddingHorizontal: 14, paddingVertical: 8 },
  next: { borderTopWidth: StyleSheet.hairlineWidth },
  name: { fontFamily: fonts.bodyMedium, fontSize: 15, lineHeight: 20 },
});
