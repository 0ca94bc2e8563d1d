/*
 * Shows the member's photos in order, with buttons to add more and a dialog that confirms a
 * deletion. State and operations come from `useGallery`: the component reads `data` and `work` and
 * sends each press back to `gallery`, keeping nothing itself. Rows get the same `gallery` and
 * `work`, so one running change locks the actions of all of them. A failure is shown by whichever
 * place its `photoId` and the open dialog point to.
 */
import { ActivityIndicator, StyleSheet, Text, View } from "react-native";

import { UnionButton } from "../../ui/union-button";
import type { UnionApi } from "../../union-api";
import { quotaLine } from "../gallery-rules";
import { useGallery } from "../use-gallery";
import { GalleryPhotoRow } from "./gallery-photo-row";

import { ConfirmDialog } from "@/shell/ui/confirm-dialog";
import { InlineError } from "@/shell/ui/inline-error";
import { InlineNotice } from "@/shell/ui/inline-notice";
import { LoadError, ReloadError } from "@/shell/ui/load-error";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

type Props = {
  unionApi: UnionApi;
  /** The portal has taken a change: how complete the profile is may have changed with it. */
  onChanged: () => void;
};

/** The member's photos as matchmaking shows them: which, and in what order. */
export function GalleryEditor({ unionApi, onChanged }: Props) {
  const { colors } = useTheme();
  const { gallery, data, error, loading, work } = useGallery(unionApi, onChanged);
  // Serves both error blocks: the one that stands in for the whole list and the one below the
  // rows.
  const reload = () => void gallery.photos.load();

  // The spinner and the full error appear only before the first data. Once there is data, a failed
  // load leaves the rows in place and is reported beneath them.
  if (!data) {
    return error === null ? (
      <ActivityIndicator accessibilityLabel="Загружаем фото" color={colors.magenta} style={styles.loading} />
    ) : (
      <LoadError message={error} retrying={loading} onRetry={reload} />
    );
  }
  const { photos, usedBytes, quotaBytes } = data;
  // `running` is the change under way, or null. `leaving` is the photo whose deletion is being
  // confirmed, and its being set is what opens the dialog.
  const { running, choosing, notice, failure, leaving } = work;
  // A change that failed has said it already.
  const loadError = running === null && failure === null ? error : null;
  // Order matters here: the index gives each row its number, and number 1 is the cover. «Из
  // галереи» shows itself busy while photos are chosen or uploaded and is disabled for other
  // changes; the camera is disabled in all these cases. A failure with a null `photoId` belongs to
  // no row, so it is shown under the buttons. The dialog stays open for as long as `leaving` is
  // set, so an error can be shown inside it, and cancelling clears it through `askToDelete(null)`.
  return (
    <View style={styles.frame}>
      <Text style={[styles.hint, { color: colors.text1 }]}>
        Первое фото — обложка анкеты. В Знакомствах видны только фото с отметкой «Показывается».
        {quotaBytes > 0 && ` Занято ${quotaLine(usedBytes, quotaBytes)}.`}
      </Text>
      {photos.map((photo, index) => (
        <GalleryPhotoRow
          key={photo.id}
          photo={photo}
          number={index + 1}
          isLast={index === photos.length - 1}
          gallery={gallery}
          work={work}
        />
      ))}
      <View style={styles.buttons}>
        <UnionButton
          grow
          label="Из галереи"
          busy={choosing || running?.kind === "upload"}
          disabled={running !== null && running.kind !== "upload"}
          onPress={() => void gallery.pickGallery()}
        />
        <UnionButton
          grow
          kind="secondary"
          label="Снять камерой"
          disabled={choosing || running !== null}
          onPress={() => void gallery.pickCamera()}
        />
      </View>
      {notice && <InlineNotice tone={notice.complete ? "cyan" : "gold"} message={notice.message} />}
      {failure?.photoId === null && <InlineError message={failure.message} />}
      {loadError !== null && <ReloadError message={loadError} retrying={loading} onRetry={reload} />}
      <ConfirmDialog
        visible={leaving !== null}
        title="Удалить фото?"
        message="Фото удалится из профиля и из Знакомств без возможности восстановления."
        confirmLabel="Удалить"
        destructive
        busy={running !== null}
        error={failure?.message}
        onConfirm={() => void gallery.deleteAsked()}
        onCancel={() => gallery.askToDelete(null)}
      />
    </View>
  );
}

/**
 * The two buttons wrap, so they can go under each other when their words don't fit side by side.
 */
const styles = StyleSheet.create({
  // The room of one photo: what stands below moves the less.
  loading: { minHeight: 262 },
  frame: { gap: 20 },
  hint: { fontFamily: fonts.body, fontSize: 13, lineHeight: 18 },
  buttons: { flexDirection: "row", flexWrap: "wrap", gap: 8 },
});
