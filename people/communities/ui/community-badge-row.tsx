import type { ReactNode } from "react";
import { StyleSheet, Text, View } from "react-native";

import type { CommunityMembership } from "../communities-api";
import { membershipMeta } from "../community-labels";

import { ChatAvatar } from "@/shell/ui/chat-avatar";
import { fonts, hitTarget } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";
import { useNameLines } from "@/shell/ui/use-name-lines";
import { useTheme } from "@/shell/ui/use-theme";
import { VerifiedDot } from "@/shell/ui/verification-badges";

/** The mark of a community that the portal has confirmed. */
export function CommunityVerifiedBadge({ decorative = false }: { decorative?: boolean }) {
  return <VerifiedDot label="Община подтверждена администрацией" decorative={decorative} />;
}

type Props = {
  community: CommunityMembership;
  /** None for a community that has yet to let the member in. */
  onPress?: (community: CommunityMembership) => void;
};

export function CommunityBadgeRow({ community, onPress }: Props) {
  const { colors } = useTheme();
  const { name, isVerified } = community;
  const meta = membershipMeta(community);

  if (!onPress) {
    return (
      <View
        accessible
        aria-label={[name, "Заявка на рассмотрении", meta].filter(Boolean).join(". ")}
        style={styles.row}
      >
        <CommunityLines
          community={community}
          meta={meta}
          nameColor={colors.text1}
          metaColor={colors.text2}
          metaMark={
            <Text style={[styles.pending, { color: colors.text1, borderColor: colors.glassBorder }]}>
              На рассмотрении
            </Text>
          }
        />
      </View>
    );
  }
  return (
    <Touchable
      aria-label={[isVerified ? `${name}, подтверждена` : name, meta].filter(Boolean).join(". ")}
      accessibilityHint="Открывает группы и каналы общины"
      onPress={() => onPress(community)}
      style={styles.row}
    >
      <CommunityLines
        community={community}
        meta={meta}
        nameColor={colors.text0}
        metaColor={colors.text1}
        nameMark={isVerified ? <CommunityVerifiedBadge decorative /> : null}
      />
      <Text aria-hidden style={[styles.chevron, { color: colors.text1 }]}>
        ›
      </Text>
    </Touchable>
  );
}

type LinesProps = {
  community: CommunityMembership;
  meta: string;
  nameColor: string;
  metaColor: string;
  nameMark?: ReactNode;
  metaMark?: ReactNode;
};

function CommunityLines({
  community: { id, name },
  meta,
  nameColor,
  metaColor,
  nameMark,
  metaMark,
}: LinesProps) {
  const nameLines = useNameLines();
  return (
    <>
      <ChatAvatar id={id} name={name} size={48} />
      <View style={styles.lines}>
        <View style={styles.line}>
          <Text numberOfLines={nameLines} style={[styles.name, { color: nameColor }]}>
            {name}
          </Text>
          {nameMark}
        </View>
        <View style={[styles.line, styles.metaLine]}>
          <Text numberOfLines={nameLines} style={[styles.meta, { color: metaColor }]}>
            {meta}
          </Text>
          {metaMark}
        </View>
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: "row",
    alignItems: "center",
    gap: 12,
    minHeight: hitTarget + 20,
    paddingVertical: 6,
  },
  lines: { flex: 1, gap: 2 },
  line: { flexDirection: "row", alignItems: "center", gap: 8 },
  metaLine: { flexWrap: "wrap" },
  name: { flexShrink: 1, fontFamily: fonts.bodyBold, fontSize: 16, lineHeight: 22 },
  meta: { flexShrink: 1, fontFamily: fonts.body, fontSize: 14, lineHeight: 20 },
  pending: {
    marginLeft: "auto",
    flexShrink: 0,
    paddingHorizontal: 8,
    borderWidth: 1,
    borderRadius: 8,
    fontFamily: fonts.bodySemiBold,
    fontSize: 12,
    lineHeight: 18,
  },
  chevron: { fontFamily: fonts.body, fontSize: 22, lineHeight: 26 },
});
