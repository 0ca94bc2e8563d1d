/*
 * Draws the descriptive part of a profile as a run of optional blocks: badges, labelled facts, two
 * free-text passages and tags. Badges and facts are worked out before rendering, so an empty
 * result drops the block with its wrapper instead of leaving an empty row. The blocks sit in a
 * fragment, which leaves the spacing between them to the container that holds it.
 */
import { StyleSheet, Text, View } from "react-native";

import type { Person } from "../people-api";
import { personFacts } from "../person-card";

import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";
import { PhotoVerifiedBadge, VerifiedBadge, visibleVerificationBadges } from "@/shell/ui/verification-badges";

/** What is known of a person, and what they tell of themselves. Whatever is missing takes no room. */
export function PersonAbout({ person }: { person: Person }) {
  const { colors } = useTheme();
  // Tested below with `includes`, so the markup sets the order on screen, devotee before photo,
  // whatever the order of this list.
  const badges = visibleVerificationBadges(person);
  // The label is also the React key of its row, so two facts of one person must not share a label.
  const facts = personFacts(person);
  return (
    <>
      {badges.length > 0 ? (
        <View style={styles.wrapped}>
          {badges.includes("devotee") ? <VerifiedBadge /> : null}
          {badges.includes("photo") ? <PhotoVerifiedBadge /> : null}
        </View>
      ) : null}
      {facts.length > 0 ? (
        <View style={styles.facts}>
          {facts.map(({ label, value }) => (
            <Text key={label} style={[styles.text, { color: colors.text0 }]}>
              <Text style={{ color: colors.text1 }}>{label}: </Text>
              {value}
            </Text>
          ))}
        </View>
      ) : null}
      <Words title="О себе" text={person.about} />
      <Words title="Чем может помочь" text={person.offers} />
      {person.tags.length > 0 ? (
        <View style={styles.wrapped}>
          {person.tags.map(({ id, nameRu }) => (
            <View key={id} style={[styles.tag, { backgroundColor: colors.bg2 }]}>
              <Text style={[styles.tagText, { color: colors.text0 }]}>{nameRu}</Text>
            </View>
          ))}
        </View>
      ) : null}
    </>
  );
}

function Words({ title, text }: { title: string; text: string | null | undefined }) {
  const { colors } = useTheme();
  // Null, undefined and an empty text drop the heading too, while a text of spaces alone still
  // counts as text. The check has to come after `useTheme`, because hooks must run in the same
  // order on every render.
  if (!text) return null;
  return (
    <View style={styles.section}>
      <Text role="heading" style={[styles.title, { color: colors.text0 }]}>
        {title}
      </Text>
      <Text selectable style={[styles.text, { color: colors.text0 }]}>
        {text}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  wrapped: { flexDirection: "row", flexWrap: "wrap", gap: 8 },
  facts: { gap: 4 },
  section: { gap: 4 },
  title: { fontFamily: fonts.bodyBold, fontSize: 16, lineHeight: 22 },
  text: { fontFamily: fonts.body, fontSize: 15, lineHeight: 22 },
  tag: { maxWidth: "100%", paddingHorizontal: 12, paddingVertical: 6, borderRadius: 16 },
  tagText: { fontFamily: fonts.bodyMedium, fontSize: 13, lineHeight: 18 },
});
