/*
 * Lists the ways to reach a person, one bordered box for each entry that `contactDetails` makes of
 * the contacts, and ends with a reminder that these are personal data. It loads nothing itself:
 * the caller passes the contacts in.
 */
import { StyleSheet, Text, View } from "react-native";

import { contactDetails } from "../contact-details";
import type { PersonContacts } from "../people-api";

import { fonts, radius } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

/** How to reach a member who has opened their contacts. */
export function PeopleDetails({ contacts }: { contacts: PersonContacts }) {
  const { colors } = useTheme();
  const details = contactDetails(contacts);
  // Shared by both notes, the one for an empty list and the reminder below the entries.
  const note = [styles.note, { color: colors.text1 }];
  // Open access doesn't mean that anything was filled in, so an empty list gets its own words
  // instead of a lone reminder.
  if (details.length === 0) {
    return <Text style={note}>Доступ открыт, но человек пока не указал ни одного способа связи.</Text>;
  }
  // Only the value is selectable, so a copied number or address comes without its label.
  return (
    <View style={styles.details}>
      {details.map(({ key, label, value }) => (
        <View key={key} style={[styles.detail, { borderColor: colors.glassBorder }]}>
          <Text style={[styles.label, { color: colors.text1 }]}>{label}</Text>
          <Text selectable style={[styles.value, { color: colors.text0 }]}>
            {value}
          </Text>
        </View>
      ))}
      <Text style={note}>Это личные данные человека. Не передавайте их дальше и не публикуйте.</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  details: { gap: 8 },
  detail: { gap: 2, paddingHorizontal: 14, paddingVertical: 10, borderWidth: 1, borderRadius: radius.sm },
  label: {
    textTransform: "uppercase",
    fontFamily: fonts.bodySemiBold,
    fontSize: 11,
    lineHeight: 16,
    letterSpacing: 0.4,
  },
  value: { fontFamily: fonts.bodyMedium, fontSize: 15, lineHeight: 21 },
  note: { fontFamily: fonts.body, fontSize: 13, lineHeight: 18 },
});
