import { StyleSheet, Text, View } from "react-native";

import { smallPhotoOf } from "../../cover-photo";
import { profileSubtitle } from "../../person-text";
import type { ConnectionRequest, RequestAnswer } from "../../records";
import { FlameIcon, StarIcon } from "../../ui/icons";
import { PhotoShade } from "../../ui/photo-shade";
import { UnionPhoto } from "../../ui/photo-view";
import { UnionButton } from "../../ui/union-button";

import { Card } from "@/shell/ui/card";
import { dark, fonts, hitTarget } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";
import { useNameLines } from "@/shell/ui/use-name-lines";
import { useTheme } from "@/shell/ui/use-theme";
import { VERIFICATION_BADGE_LABELS, VerifiedDot } from "@/shell/ui/verification-badges";

type Props = {
  like: ConnectionRequest;
  favorite: boolean;
  /** This one is being answered. */
  busy: boolean;
  /** Any of them is. */
  disabled: boolean;
  onOpen: () => void;
  onStar: () => void;
  onRespond: (answer: RequestAnswer) => void;
};

/** Somebody who likes the member and waits for an answer. */
export function LikeCard({ like, favorite, busy, disabled, onOpen, onStar, onRespond }: Props) {
  const { colors } = useTheme();
  const { user, message, isSuperlike } = like;
  return (
    <Card style={[styles.card, isSuperlike && { borderColor: colors.violet }]}>
      <Cover like={like} onOpen={onOpen} />
      <Touchable
        aria-label={`${favorite ? "Убрать из избранного" : "Отметить как особенно понравившегося"}: ${user.name}`}
        aria-selected={favorite}
        onPress={onStar}
        rippleColor={dark.glassBorder}
        style={[styles.star, { backgroundColor: dark.scrim }]}
      >
        <StarIcon size={22} filled={favorite} color={favorite ? dark.gold : dark.text0} />
      </Touchable>
      <View style={styles.body}>
        <Text style={[styles.text, { color: colors.text1 }]}>
          {profileSubtitle({ ...user, spiritualStage: null })}
        </Text>
        {message ? (
          <Text numberOfLines={3} style={[styles.text, { color: colors.text0 }]}>{`«${message}»`}</Text>
        ) : null}
        <View style={styles.buttons}>
          <UnionButton
            grow="by-label"
            kind="secondary"
            label="Пропустить"
            accessibilityLabel={`Пропустить: ${user.name}`}
            disabled={disabled}
            onPress={() => onRespond("decline")}
          />
          <UnionButton
            grow="by-label"
            label="Ответить взаимностью"
            accessibilityLabel={`Ответить взаимностью: ${user.name}`}
            busy={busy}
            disabled={disabled}
            onPress={() => onRespond("accept")}
          />
        </View>
      </View>
    </Card>
  );
}

function Cover({ like: { user, isSuperlike }, onOpen }: { like: ConnectionRequest; onOpen: () => void }) {
  const nameLines = useNameLines();
  return (
    <Touchable
      role="link"
      aria-label={`${user.name}${isSuperlike ? ", суперлайк" : ""}. Открыть анкету`}
      onPress={onOpen}
      style={styles.cover}
    >
      <UnionPhoto uri={smallPhotoOf(user)} name={user.name} initialSize={56} />
      <PhotoShade height="50%" />
      {isSuperlike ? (
        <View style={[styles.chip, { backgroundColor: dark.scrim }]}>
          <FlameIcon size={14} color={dark.gold} />
          <Text style={[styles.superlike, { color: dark.text0 }]}>Суперлайк</Text>
        </View>
      ) : null}
      <View style={styles.person}>
        <Text
          maxFontSizeMultiplier={1.5}
          numberOfLines={nameLines}
          style={[styles.name, { color: dark.text0 }]}
        >
          {user.name}
        </Text>
        {user.isVerifiedDevotee ? <VerifiedDot label={VERIFICATION_BADGE_LABELS.devotee} /> : null}
      </View>
    </Touchable>
  );
}

const CORNER = 12;

const styles = StyleSheet.create({
  card: { padding: 0, borderRadius: 24, overflow: "hidden" },
  cover: { height: 220, justifyContent: "flex-end" },
  star: {
    position: "absolute",
    top: CORNER,
    right: CORNER,
    width: hitTarget,
    height: hitTarget,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: hitTarget / 2,
    overflow: "hidden",
  },
  chip: {
    position: "absolute",
    top: CORNER,
    left: CORNER,
    flexDirection: "row",
    alignItems: "center",
    gap: 4,
    paddingHorizontal: 10,
    paddingVertical: 4,
    borderRadius: 14,
  },
  superlike: { fontFamily: fonts.bodySemiBold, fontSize: 13, lineHeight: 18 },
  person: { flexDirection: "row", alignItems: "center", gap: 8, paddingHorizontal: 16, paddingVertical: 12 },
  name: { flexShrink: 1, fontFamily: fonts.displayBold, fontSize: 18, lineHeight: 24 },
  body: { gap: 8, padding: 16, paddingTop: 12 },
  text: { fontFamily: fonts.body, fontSize: 14, lineHeight: 20 },
  buttons: { flexDirection: "row", flexWrap: "wrap", gap: 8, marginTop: 4 },
});
