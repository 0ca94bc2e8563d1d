import { useState } from "react";
import { StyleSheet, Text, useWindowDimensions, View } from "react-native";

import { wrappingNameWithAge, profileSubtitle } from "../../person-text";
import type { UnionUserCard } from "../../records";
import { ActivityLine } from "../../ui/activity-line";
import { DecisionPill } from "../../ui/decision-pill";
import { PhotoCarousel } from "../../ui/photo-carousel";
import { PhotoShade } from "../../ui/photo-shade";

import { dark, darkTheme, fonts } from "@/shell/ui/theme";
import { ThemeContext } from "@/shell/ui/use-theme";
import { PhotoVerifiedBadge, VerifiedBadge } from "@/shell/ui/verification-badges";

type Props = { card: UnionUserCard; own: boolean };

/** The photos, and over them who it is. */
export function CandidatePhoto({ card, own }: Props) {
  const { width } = useWindowDimensions();
  const [index, setIndex] = useState(0);
  const { user, myDecision, compatibility } = card;
  return (
    <ThemeContext value={darkTheme}>
      <View style={[styles.frame, { height: Math.round(width * 1.25) }]}>
        <PhotoCarousel
          photos={user.photos}
          avatarUrl={user.avatarUrl ?? null}
          name={user.name}
          index={index}
          onIndexChange={setIndex}
        />
        <PhotoShade height="40%" />
        <View style={styles.top}>
          <View style={styles.facts}>
            <ActivityLine activity={user.activity} lastSeenAt={user.lastSeenAt} />
            <DecisionPill decision={myDecision} />
          </View>
          {own ? null : (
            <View style={styles.total}>
              <Text style={styles.percent}>{`${compatibility.total}%`}</Text>
            </View>
          )}
        </View>
        <View style={styles.bottom}>
          <View style={styles.nameLine}>
            <Text role="heading" numberOfLines={2} maxFontSizeMultiplier={1.3} style={styles.name}>
              {wrappingNameWithAge(user)}
            </Text>
            {user.isVerifiedDevotee ? <VerifiedBadge variant="dot" /> : null}
            {user.isPhotoVerified ? <PhotoVerifiedBadge variant="dot" /> : null}
          </View>
          <Text style={styles.subtitle}>{profileSubtitle(user)}</Text>
        </View>
      </View>
    </ThemeContext>
  );
}

const styles = StyleSheet.create({
  frame: { width: "100%", overflow: "hidden", backgroundColor: dark.bg1 },
  top: {
    position: "absolute",
    top: 24,
    left: 12,
    right: 12,
    flexDirection: "row",
    alignItems: "flex-start",
    justifyContent: "space-between",
    gap: 12,
    pointerEvents: "none",
  },
  facts: { flexShrink: 1, alignItems: "flex-start", gap: 6 },
  total: { paddingHorizontal: 10, paddingVertical: 4, borderRadius: 999, backgroundColor: dark.magenta },
  percent: { color: dark.onAccent, fontFamily: fonts.bodyBold, fontSize: 14, lineHeight: 20 },
  bottom: { position: "absolute", left: 16, right: 16, bottom: 16, gap: 4, pointerEvents: "none" },
  nameLine: { flexDirection: "row", alignItems: "center", gap: 8 },
  name: {
    flexShrink: 1,
    minWidth: 0,
    color: dark.text0,
    fontFamily: fonts.displayBold,
    fontSize: 24,
    lineHeight: 32,
  },
  subtitle: { color: dark.text0, fontFamily: fonts.bodyMedium, fontSize: 15, lineHeight: 21 },
});
