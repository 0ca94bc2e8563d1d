import { useState } from "react";
import { StyleSheet, Text, View } from "react-native";

import { PROFILE_SITE_LINKS, profileSiteUrl, type ProfileSiteLink } from "../profile-site-links";

import { openWebPortal, portalOpener } from "@/shell/portal/open-web-portal";
import { Button } from "@/shell/ui/button";
import { Card } from "@/shell/ui/card";
import { InlineError } from "@/shell/ui/inline-error";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";
import { appVariant } from "@/shell/variant/app-variant";

/** The parts of a profile that only the site can change. */
export function ProfileSiteLinksSection() {
  const { colors } = useTheme();
  const [error, setError] = useState<string | null>(null);

  const open = async (link: ProfileSiteLink) => {
    setError(null);
    const result = await openWebPortal(profileSiteUrl(appVariant().webOrigin, link), portalOpener);
    if (result.kind === "failed") setError(result.message);
  };
  return (
    <Card style={styles.card}>
      <Text role="heading" style={[styles.title, { color: colors.text0 }]}>
        Правится на сайте
      </Text>
      {PROFILE_SITE_LINKS.map((link) => (
        <View key={link.id} style={styles.link}>
          <Text style={[styles.text, { color: colors.text1 }]}>{link.description}</Text>
          <Button
            role="link"
            label={link.label}
            hint="Откроется в браузере"
            onPress={() => void open(link)}
          />
        </View>
      ))}
      {error === null ? null : <InlineError message={error} />}
    </Card>
  );
}

const styles = StyleSheet.create({
  card: { gap: 20 },
  title: { fontFamily: fonts.bodyBold, fontSize: 16, lineHeight: 22 },
  link: { gap: 10 },
  text: { fontFamily: fonts.body, fontSize: 14, lineHeight: 20 },
});
