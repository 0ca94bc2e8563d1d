/*
 * Draws what a card says about its candidate over the photo: activity and decision, name and
 * badges, facts and interests. While the card is expanded, the interests and the expand button are
 * left out, as `CardSheet` lists the interests and has the button to collapse. No state is kept
 * here; presses go to the parent.
 */
import { StyleSheet, Text, View } from "react-native";

import { STAGE_LABELS } from "../../labels";
import { nameWithAge, wrappingNameWithAge } from "../../person-text";
import type { RecommendationItem } from "../../records";
import { ActivityLine } from "../../ui/activity-line";
import { DecisionPill } from "../../ui/decision-pill";
import { FactPill } from "../../ui/fact-pill";
import { ChevronIcon, HomeIcon, LotusIcon, RulerIcon } from "../../ui/icons";
import { CardRoundButton } from "./card-round-button";

import { dark, fonts, hitTarget, touchStop } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";
import { PhotoVerifiedBadge, VerifiedBadge } from "@/shell/ui/verification-badges";

/** The interests that are named on the card; the others are counted. */
const NAMED = 3;

type Props = {
  item: RecommendationItem;
  /**
   * Set by the parent. It hides the interests and the expand button, while the name and the facts
   * stay.
   */
  expanded: boolean;
  onExpand: () => void;
  /**
   * Called by a press on the name, which is announced as a link and not as a button.
   */
  onOpenProfile: () => void;
};

/** Who it is, over the lower part of the photo. Touches beside its buttons reach the photo. */
export function CardInfo({ item: { user, profile, myDecision }, expanded, onExpand, onOpenProfile }: Props) {
  // In the head row the name may shrink and wrap to two lines, so that a long one leaves room for
  // the badges. The empty `gap` view takes the spare width and pushes the expand button to the
  // right edge.
  return (
    <View style={styles.block}>
      <View style={styles.pills}>
        <ActivityLine activity={user.activity} lastSeenAt={user.lastSeenAt} />
        <DecisionPill decision={myDecision} />
      </View>
      <View style={styles.head}>
        <Touchable
          role="link"
          aria-label={`${nameWithAge(user)}. Открыть анкету`}
          hitSlop={8}
          onPress={onOpenProfile}
          style={styles.nameButton}
        >
          <Text numberOfLines={2} maxFontSizeMultiplier={1.3} style={styles.name}>
            {wrappingNameWithAge(user)}
          </Text>
        </Touchable>
        {user.isVerifiedDevotee ? <VerifiedBadge variant="dot" /> : null}
        {user.isPhotoVerified ? <PhotoVerifiedBadge variant="dot" /> : null}
        <View style={styles.gap} />
        {expanded ? null : (
          <CardRoundButton aria-label="Развернуть анкету" aria-expanded={false} onPress={onExpand}>
            <ChevronIcon direction="up" color={dark.text0} />
          </CardRoundButton>
        )}
      </View>
      <CardFacts user={user} heightCm={profile.heightCm} />
      {expanded ? null : <CardInterests interests={profile.interests} />}
    </View>
  );
}

/**
 * The height comes separately because it belongs to the profile, while the city and the stage
 * belong to the user.
 */
type Facts = Pick<RecommendationItem, "user"> & { heightCm: number | null };

function CardFacts({ user: { city, spiritualStage }, heightCm }: Facts) {
  // With no fact at all nothing is rendered, since even an empty row would add another 8 units of
  // `gap` to the block. Height is compared with null, whereas the city and the stage only need to
  // be truthy.
  if (!city && heightCm === null && !spiritualStage) return null;
  return (
    <View style={styles.pills}>
      {city ? <FactPill icon={<HomeIcon color={dark.text0} />}>{city}</FactPill> : null}
      {heightCm === null ? null : (
        <FactPill icon={<RulerIcon color={dark.text0} />}>{`${heightCm} см`}</FactPill>
      )}
      {spiritualStage ? (
        <FactPill icon={<LotusIcon color={dark.text0} />}>{STAGE_LABELS[spiritualStage]}</FactPill>
      ) : null}
    </View>
  );
}

function CardInterests({ interests }: { interests: readonly string[] }) {
  // As with the facts, an empty list must not leave an empty row behind.
  if (interests.length === 0) return null;
  // Screen readers meet one element whose label names every interest, including those the card
  // only counts. Five interests give three pills and "+2"; exactly three give no counter. The text
  // is also the key, so the named interests have to differ from each other.
  return (
    <View accessible role="img" aria-label={`Интересы: ${interests.join(", ")}`} style={styles.pills}>
      {interests.slice(0, NAMED).map((interest) => (
        <FactPill key={interest}>{interest}</FactPill>
      ))}
      {interests.length > NAMED ? <FactPill>{`+${interests.length - NAMED}`}</FactPill> : null}
    </View>
  );
}

/**
 * The `pointerEvents` values work together: `box-none` on the containers and `none` on the pills
 * and the gap let a touch fall through to the photo. Something new in the block that is not a
 * button needs `none` as well, or it would catch touches meant for the photo.
 */
const styles = StyleSheet.create({
  // The deck's buttons lie over the lower edge.
  block: {
    position: "absolute",
    left: 16,
    right: 16,
    bottom: 112,
    gap: 8,
    pointerEvents: "box-none",
  },
  pills: { flexDirection: "row", flexWrap: "wrap", gap: 6, pointerEvents: "none" },
  head: { flexDirection: "row", alignItems: "center", gap: 8, pointerEvents: "box-none" },
  nameButton: {
    flexShrink: 1,
    flexDirection: "row",
    alignItems: "center",
    minHeight: hitTarget,
    // Its edges are the button's too, not the photo's.
    backgroundColor: touchStop,
  },
  name: { flexShrink: 1, color: dark.text0, fontFamily: fonts.displayBold, fontSize: 22, lineHeight: 30 },
  gap: { flexGrow: 1, pointerEvents: "none" },
});
