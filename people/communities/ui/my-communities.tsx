import { router } from "expo-router";
import type { PropsWithChildren } from "react";
import { StyleSheet, Text, View } from "react-native";

import type { CommunityMembership } from "../communities-api";
import { communityRoute } from "../community-memberships";
import { CommunityBadgeRow } from "./community-badge-row";

import { openSite } from "@/services/open-service";
import { serviceUrl } from "@/services/portal-services";
import { Button } from "@/shell/ui/button";
import { Card } from "@/shell/ui/card";
import { RowBoundary } from "@/shell/ui/row-boundary";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";
import { appVariant } from "@/shell/variant/app-variant";

type Props = { memberships: readonly CommunityMembership[]; pending: readonly CommunityMembership[] };

const openCommunity = (community: CommunityMembership) => router.navigate(communityRoute(community));

/** Where the member belongs, and below it where they asked to join. */
export function MyCommunities({ memberships, pending }: Props) {
  const { colors } = useTheme();
  if (memberships.length === 0 && pending.length === 0) return <NoCommunities />;
  return (
    <>
      {memberships.length > 0 ? (
        <CommunitySection title="Мои общины">
          <CommunityRows communities={memberships} onPress={openCommunity} />
        </CommunitySection>
      ) : null}
      {pending.length > 0 ? (
        <CommunitySection title="Заявки на рассмотрении">
          <Text style={[styles.text, { color: colors.text1 }]}>
            Пока заявку не разберёт администрация общины, войти в её беседы нельзя.
          </Text>
          <CommunityRows communities={pending} />
        </CommunitySection>
      ) : null}
    </>
  );
}

export function CommunitySection({ title, children }: PropsWithChildren<{ title: string }>) {
  const { colors } = useTheme();
  return (
    <View style={styles.section}>
      <Text role="heading" style={[styles.heading, { color: colors.text1 }]}>
        {title}
      </Text>
      {children}
    </View>
  );
}

type RowsProps = {
  communities: readonly CommunityMembership[];
  onPress?: (community: CommunityMembership) => void;
};

function CommunityRows({ communities, onPress }: RowsProps) {
  return (
    <View>
      {communities.map((community) => (
        <RowBoundary key={community.id} of={community}>
          <CommunityBadgeRow community={community} onPress={onPress} />
        </RowBoundary>
      ))}
    </View>
  );
}

function NoCommunities() {
  const { colors } = useTheme();
  return (
    <>
      <Card>
        <Text style={[styles.text, { color: colors.text1 }]}>
          Вы пока не состоите ни в одной общине. Найти свою и вступить можно на сайте.
        </Text>
      </Card>
      <Button
        role="link"
        label="Найти общину на сайте"
        hint="Открывает поиск общин на сайте в браузере"
        onPress={() => void openSite(serviceUrl(appVariant().webOrigin, "/communities"))}
      />
    </>
  );
}

const styles = StyleSheet.create({
  section: { gap: 8 },
  heading: {
    fontFamily: fonts.bodySemiBold,
    fontSize: 13,
    lineHeight: 18,
    letterSpacing: 0.4,
    textTransform: "uppercase",
  },
  text: { fontFamily: fonts.body, fontSize: 14, lineHeight: 20 },
});
