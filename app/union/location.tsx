import { Stack } from "expo-router";
import { StyleSheet, Text, View } from "react-native";

import { FoundPlaces } from "@/people/communities/ui/found-places";
import { FieldNote, FormField } from "@/shell/ui/form-field";
import { FormPage } from "@/shell/ui/form-page";
import { PrimaryButton } from "@/shell/ui/primary-button";
import { TextField } from "@/shell/ui/text-field";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";
import { locationDetails, placeName } from "@/union/home-location";
import { useHomeLocation } from "@/union/use-home-location";

/** For the towns found. */
const ROOM_BELOW_FIELD = 120;

export default function UnionLocationScreen() {
  const { colors } = useTheme();
  const home = useHomeLocation();
  const { picked, places, save, saving } = home;
  return (
    <>
      <Stack.Screen options={{ headerShown: true, title: "Место" }} />
      <FormPage
        roomBelowField={ROOM_BELOW_FIELD}
        message={home.error}
        footer={
          <PrimaryButton
            label="Сохранить и продолжить"
            busy={saving}
            disabled={save === null}
            onPress={() => save?.()}
          />
        }
      >
        <View style={styles.intro}>
          <Text role="heading" style={[styles.heading, { color: colors.text0 }]}>
            Укажите страну и город
          </Text>
          <Text style={[styles.text, { color: colors.text1 }]}>
            Место нужно для подбора людей рядом и для фильтров Знакомств.
          </Text>
        </View>
        <FormField label="Страна">
          <TextField
            aria-label="Страна"
            placeholder="Например, Россия"
            autoComplete="country"
            value={home.country}
            onChangeText={home.changeCountry}
            readOnly={saving}
          />
        </FormField>
        <FormField label="Город">
          <TextField
            aria-label="Город"
            placeholder="Начните вводить город"
            autoCorrect={false}
            value={home.city}
            onChangeText={home.changeCity}
            readOnly={saving}
          />
          {picked ? (
            <Text accessibilityLiveRegion="polite" style={[styles.picked, { color: colors.text0 }]}>
              {`Выбрано: ${placeName(picked)}`}
            </Text>
          ) : null}
          {home.lacksCountry ? <FieldNote>Напишите и страну — город ищем в ней.</FieldNote> : null}
          {places && (
            <FieldNote>
              {places.length > 0
                ? "Выберите город из списка подсказок."
                : "Такого города не нашлось. Проверьте, как написаны страна и город."}
            </FieldNote>
          )}
          <FoundPlaces
            places={places ?? []}
            searching={home.searching}
            describe={(place) => [placeName(place), locationDetails(place)]}
            onPick={home.pick}
          />
        </FormField>
        {/* Long enough for the field above to rise while there are no towns yet. */}
        <View style={styles.end}>
          <FieldNote>
            Мы сохраняем только выбранный город и примерные координаты. Кому виден город, настраивается в
            анкете.
          </FieldNote>
        </View>
      </FormPage>
    </>
  );
}

const styles = StyleSheet.create({
  intro: { gap: 8 },
  heading: { fontFamily: fonts.displayBold, fontSize: 20, lineHeight: 28 },
  text: { fontFamily: fonts.body, fontSize: 15, lineHeight: 22 },
  end: { minHeight: ROOM_BELOW_FIELD },
  picked: { fontFamily: fonts.bodySemiBold, fontSize: 15, lineHeight: 20 },
});
