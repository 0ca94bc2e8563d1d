/*
 * Draws the expanded form of a card: a panel with a fixed head and a scrolling body of thumbnails,
 * intentions, texts, interests and details. Optional sections without content are left out. The
 * parent owns the selected photo: a tapped thumbnail reports its index, and the marked one follows
 * `photoIndex`.
 */
import { ScrollView, StyleSheet, Text, View } from "react-native";

import { INTENTION_LABELS } from "../../labels";
import { wrappingNameWithAge } from "../../person-text";
import type { RecommendationItem, UnionCandidate } from "../../records";
import { FactPill } from "../../ui/fact-pill";
import { ChevronIcon } from "../../ui/icons";
import { UnionPhoto } from "../../ui/photo-view";
import { ProfileDetails } from "../../ui/profile-details";
import { CardRoundButton } from "./card-round-button";

import { Button } from "@/shell/ui/button";
import { dark, fonts, hitTarget } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";

type Props = {
  item: RecommendationItem;
  /**
   * Counted from zero in `user.photos`, while the labels count from one: index 0 is read as "Фото
   * 1". An index outside the list marks no thumbnail.
   */
  photoIndex: number;
  onPhotoIndexChange: (index: number) => void;
  /**
   * Called by the chevron in the head; the sheet does not hide itself, so the parent has to stop
   * rendering it.
   */
  onCollapse: () => void;
  onOpenProfile: () => void;
};

/** What the card has no room for, over its lower part. */
export function CardSheet({
  item: { user, profile },
  photoIndex,
  onPhotoIndexChange,
  onCollapse,
  onOpenProfile,
}: Props) {
  // The two lists are tested by length and the two texts by truthiness, so an empty text is left
  // out just like a null one and no bare quotation marks appear.
  const { intentions, interests, status, about } = profile;
  // The head stays outside the `ScrollView`, so the name and the collapse button remain in reach
  // however long the body is. Thumbnails need at least two photos, as a single one leaves nothing
  // to choose. Intentions are cut to the first three in the order they arrive, without sorting by
  // weight, while interests are listed in full. Intention types and interest texts serve as keys
  // and must not repeat within their lists.
  return (
    <View style={styles.sheet}>
      <View style={styles.head}>
        <Text role="heading" style={styles.name}>
          {wrappingNameWithAge(user)}
        </Text>
        <CardRoundButton aria-label="Свернуть анкету" aria-expanded onPress={onCollapse}>
          <ChevronIcon direction="down" color={dark.text0} />
        </CardRoundButton>
      </View>
      <ScrollView contentContainerStyle={styles.content}>
        {user.photos.length > 1 ? (
          <Thumbnails user={user} selected={photoIndex} onSelect={onPhotoIndexChange} />
        ) : null}
        {intentions.length > 0 ? (
          <View style={styles.pills}>
            {intentions.slice(0, 3).map(({ type, weight }) => (
              <FactPill key={type}>{`${INTENTION_LABELS[type]} ${weight}%`}</FactPill>
            ))}
          </View>
        ) : null}
        {status ? <Text style={styles.status}>{`«${status}»`}</Text> : null}
        {about ? <Text style={styles.about}>{about}</Text> : null}
        {interests.length > 0 ? (
          <View style={styles.pills}>
            {interests.map((interest) => (
              <FactPill key={interest}>{interest}</FactPill>
            ))}
          </View>
        ) : null}
        <ProfileDetails details={profile} tone="overlay" />
        <Button role="link" label="Вся анкета" onPress={onOpenProfile} />
      </ScrollView>
    </View>
  );
}

type ThumbnailsProps = { user: UnionCandidate; selected: number; onSelect: (index: number) => void };

/**
 * Holds no selection of its own: the frame and `aria-selected` both come from comparing each index
 * with `selected`, so they cannot disagree.
 */
function Thumbnails({ user: { name, photos }, selected, onSelect }: ThumbnailsProps) {
  // The smaller image is taken where there is one, and the full photo stands in when `thumbUrl` is
  // null. Keys are photo ids, so a thumbnail keeps its identity if the order changes, although the
  // selection goes by index.
  return (
    <ScrollView horizontal showsHorizontalScrollIndicator={false} contentContainerStyle={styles.thumbnails}>
      {photos.map(({ id, url, thumbUrl }, index) => (
        <Touchable
          key={id}
          aria-label={`Фото ${index + 1}`}
          aria-selected={index === selected}
          onPress={() => onSelect(index)}
          style={[styles.thumbnail, index === selected && styles.selected]}
        >
          <UnionPhoto uri={thumbUrl ?? url} name={name} initialSize={16} />
        </Touchable>
      ))}
    </ScrollView>
  );
}

/**
 * At most 72% of the height is covered, so part of the photo stays visible above, and a longer
 * body scrolls. Each thumbnail has a border of 2, in the panel's colour until it is selected;
 * selecting one changes colour and opacity but moves nothing. The extra 4 in the width makes up
 * for that border on both sides, which leaves the image `hitTarget` wide.
 */
const styles = StyleSheet.create({
  sheet: {
    position: "absolute",
    left: 0,
    right: 0,
    bottom: 0,
    maxHeight: "72%",
    // The deck's buttons lie over the lower edge.
    paddingBottom: 104,
    borderTopLeftRadius: 24,
    borderTopRightRadius: 24,
    backgroundColor: dark.bg1,
  },
  head: { flexDirection: "row", alignItems: "center", gap: 12, padding: 16, paddingBottom: 10 },
  name: { flex: 1, color: dark.text0, fontFamily: fonts.displayBold, fontSize: 18, lineHeight: 25 },
  content: { gap: 10, paddingHorizontal: 16, paddingBottom: 16 },
  pills: { flexDirection: "row", flexWrap: "wrap", gap: 6 },
  status: { color: dark.text0, fontFamily: fonts.bodySemiBold, fontSize: 14, lineHeight: 20 },
  about: { color: dark.text0, fontFamily: fonts.body, fontSize: 14, lineHeight: 20 },
  thumbnails: { gap: 8 },
  thumbnail: {
    width: hitTarget + 4,
    height: 64,
    borderWidth: 2,
    borderRadius: 10,
    borderColor: dark.bg1,
    opacity: 0.7,
    overflow: "hidden",
  },
  selected: { borderColor: dark.text0, opacity: 1 },
});
