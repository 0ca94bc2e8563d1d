/*
 * Shows the photos of the draft as a grid, each with a button that removes it, and below them the
 * buttons for the gallery and the camera. Presses go to `composer`, and the result comes back
 * through `state`, including a notice about photos that is shown under the buttons. Photos are
 * removed by `key`, not by position, so a removal hits the right one even after the others have
 * moved up.
 */
import { StyleSheet, View } from "react-native";

import type { BlogComposer, BlogComposerState } from "../blog-composer";
import { remainingPhotoSlots } from "../blog-draft";

import { BLOG_POST_MAX_IMAGES } from "@/contracts/blog";
import { CachedImage } from "@/platform/image";
import { Button } from "@/shell/ui/button";
import { FormField } from "@/shell/ui/form-field";
import { InlineError } from "@/shell/ui/inline-error";
import { radius } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

type Props = { composer: BlogComposer; state: BlogComposerState };

/** The photos of a new post, and the two ways to add some. */
export function ComposerPhotos({ composer, state }: Props) {
  const { colors } = useTheme();
  const { draft, choosing, publishing, published, photoNotice } = state;
  const { photos } = draft;
  // Stays true after publishing has ended well: the draft remains on the screen until the form
  // gives way, and changing it then would no longer change the post. After a failure both parts
  // are false, and the buttons work again.
  const isSent = publishing || published !== null;
  // The number of free slots never drops below 0, so a draft with too many photos counts as full
  // too.
  const isFull = remainingPhotoSlots(draft) === 0;
  return (
    <FormField label={`Фотографии · ${photos.length} из ${BLOG_POST_MAX_IMAGES}`}>
      {photos.length > 0 ? (
        <View style={styles.photos}>
          {photos.map(({ key, uri }, index) => (
            <View key={key} style={styles.photo}>
              <CachedImage
                uri={uri}
                accessibilityLabel={`Фотография ${index + 1}`}
                contentFit="cover"
                style={[styles.picture, { backgroundColor: colors.bg2 }]}
              />
              <Button
                label="Убрать"
                spokenLabel={`Убрать фотографию ${index + 1}`}
                fontSize={13}
                disabled={isSent}
                onPress={() => composer.removePhoto(key)}
                style={styles.remove}
              />
            </View>
          ))}
        </View>
      ) : null}
      <View style={styles.buttons}>
        <Button
          label="Из галереи"
          busy={choosing}
          disabled={isSent}
          spent={isFull}
          onPress={() => void composer.pickGallery()}
          style={styles.button}
        />
        <Button
          label="Снять"
          disabled={isSent || choosing}
          spent={isFull}
          onPress={() => void composer.pickCamera()}
          style={styles.button}
        />
      </View>
      {photoNotice === null ? null : <InlineError message={photoNotice} />}
    </FormField>
  );
}

/**
 * The space between pictures is padding, 4 on either side of each. A `gap` along the row would
 * come on top of three times 33.33% and push the third photo to the next line. The margin of -4
 * takes back the padding at the outer edges.
 */
const styles = StyleSheet.create({
  // Three in a row from edge to edge.
  photos: { flexDirection: "row", flexWrap: "wrap", rowGap: 12, marginHorizontal: -4, paddingBottom: 4 },
  photo: { width: "33.33%", gap: 4, paddingHorizontal: 4 },
  picture: { width: "100%", aspectRatio: 1, borderRadius: radius.sm },
  remove: { paddingHorizontal: 4 },
  buttons: { flexDirection: "row", gap: 8 },
  button: { flex: 1 },
});
