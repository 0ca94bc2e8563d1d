import { StyleSheet, Text, View } from "react-native";

import { INTENTION_LABELS } from "../../labels";
import type { UnionUserCard } from "../../records";
import { ProfileDetails } from "../../ui/profile-details";
import { TagRow, TagSection } from "./tag-section";

import { PeopleDetails } from "@/people/ui/people-details";
import { Card } from "@/shell/ui/card";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";
import { PhotoVerifiedBadge, VerifiedBadge } from "@/shell/ui/verification-badges";

/** What a member tells of themselves. Whatever is missing takes no room. */
export function CandidateAbout({ card: { user, profile } }: { card: UnionUserCard }) {
  const { colors } = useTheme();
  const goals = profile.intentions.map(({ type, weight }) => `${INTENTION_LABELS[type]} ${weight}%`);
  return (
    <>
      {user.isVerifiedDevotee || user.isPhotoVerified ? (
        <View style={styles.badges}>
          {user.isVerifiedDevotee ? <VerifiedBadge /> : null}
          {user.isPhotoVerified ? <PhotoVerifiedBadge /> : null}
        </View>
      ) : null}
      <TagRow tags={goals} />
      {profile.status ? (
        <Text style={[styles.status, { color: colors.text0 }]}>{`«${profile.status}»`}</Text>
      ) : null}
      {profile.about ? (
        <View style={styles.section}>
          <Text role="heading" style={[styles.title, { color: colors.text0 }]}>
            О себе
          </Text>
          <Text selectable style={[styles.about, { color: colors.text0 }]}>
            {profile.about}
          </Text>
        </View>
      ) : null}
      <TagSection title="Интересы" tags={profile.interests} />
      <TagSection title="Ценности" tags={profile.values} />
      <TagSection title="Навыки" tags={profile.skills} />
      <TagSection title="Языки" tags={profile.languages} />
      <ProfileDetails details={profile} tone="plain" />
      {user.contacts ? (
        <Card style={styles.contacts}>
          <Text role="heading" style={[styles.title, { color: colors.text0 }]}>
            Контакты
          </Text>
          <PeopleDetails contacts={user.contacts} />
        </Card>
      ) : null}
    </>
  );
}

const styles = StyleSheet.create({
  badges: { flexDirection: "row", flexWrap: "wrap", gap: 8 },
  status: { fontFamily: fonts.bodySemiBold, fontSize: 15, lineHeight: 22 },
  section: { gap: 4 },
  title: { fontFamily: fonts.bodyBold, fontSize: 15, lineHeight: 21 },
  about: { fontFamily: fonts.body, fontSize: 15, lineHeight: 22 },
  contacts: { gap: 12 },
});
