import { ActivityIndicator, StyleSheet, Text, View } from "react-native";

import { formatStatusDuration, type PickedStatusMedia } from "../status-draft-rules";

import { CachedImage } from "@/platform/image";
import { Button } from "@/shell/ui/button";
import { LineIcon } from "@/shell/ui/line-icon";
import { fonts, hitTarget, radius } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";
import { useTheme } from "@/shell/ui/use-theme";

const DRAWINGS = {
  gallery: "M4 5.5h16v13H4zM4 16l4.5-4.5 4 4 2.5-2.5 5 4.5M15.5 9.2v.1",
  photo: "M3.5 7.5H8L9.5 5h5L16 7.5h4.5v11.5h-17zM15.5 13a3.5 3.5 0 1 1-7 0 3.5 3.5 0 0 1 7 0z",
  video: "M3.5 7h11.5v10H3.5zM15 11l5.5-3v8L15 13z",
};

type PickProps = {
  icon: keyof typeof DRAWINGS;
  label: string;
  hint: string;
  disabled: boolean;
  onPress: () => void;
};

/** One of the places from which a photo or video comes. */
export function PickButton({ icon, label, hint, disabled, onPress }: PickProps) {
  const { colors } = useTheme();
  return (
    <Touchable
      aria-label={label}
      accessibilityHint={hint}
      disabled={disabled}
      onPress={onPress}
      style={[
        styles.pick,
        { backgroundColor: colors.glass, borderColor: colors.glassBorder },
        disabled && styles.faded,
      ]}
    >
      <LineIcon path={DRAWINGS[icon]} color={colors.text0} size={22} strokeWidth={1.8} />
      <Text numberOfLines={1} style={[styles.pickLabel, { color: colors.text0 }]}>
        {label}
      </Text>
    </Touchable>
  );
}

type PreviewProps = {
  media: PickedStatusMedia | null;
  choosing: boolean;
  locked: boolean;
  onRemove: () => void;
};

/** What goes with the status, or is about to. */
export function StatusMediaPreview({ media, choosing, locked, onRemove }: PreviewProps) {
  const { colors } = useTheme();
  const frame = [styles.preview, { backgroundColor: colors.glass, borderColor: colors.glassBorder }];
  const words = [styles.previewText, { color: colors.text0 }];
  if (choosing) {
    return (
      <View style={frame}>
        <ActivityIndicator size="small" color={colors.mint} />
        <Text style={words}>Готовим файл…</Text>
      </View>
    );
  }
  if (!media) return null;
  const length = formatStatusDuration(media.durationSec);
  return (
    <View style={frame}>
      {media.kind === "photo" ? (
        <CachedImage
          uri={media.uri}
          accessibilityLabel="Выбранное фото"
          contentFit="contain"
          style={styles.photo}
        />
      ) : (
        <Text style={words}>{length ? `Видео · ${length}` : "Видео"}</Text>
      )}
      <Button label="Убрать" spokenLabel="Убрать файл" disabled={locked} onPress={onRemove} />
    </View>
  );
}

type PublishProps = { enabled: boolean; pending: boolean; onPress: () => void };

export function PublishButton({ enabled, pending, onPress }: PublishProps) {
  const { colors } = useTheme();
  const [fill, text] = enabled ? [colors.mint, colors.onMint] : [colors.bg2, colors.text1];
  return (
    <Touchable
      aria-label={pending ? "Публикуем" : "Опубликовать"}
      aria-busy={pending}
      disabled={!enabled}
      onPress={onPress}
      rippleColor={text}
      style={[styles.publish, { backgroundColor: fill }]}
    >
      <Text style={[styles.publishLabel, { color: text }]}>{pending ? "Публикуем…" : "Опубликовать"}</Text>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  pick: {
    flexGrow: 1,
    flexBasis: 0,
    minHeight: 64,
    alignItems: "center",
    justifyContent: "center",
    gap: 4,
    padding: 8,
    borderWidth: 1,
    borderRadius: radius.sm,
    overflow: "hidden",
  },
  faded: { opacity: 0.6 },
  pickLabel: { fontFamily: fonts.bodySemiBold, fontSize: 13, lineHeight: 18 },
  preview: {
    minHeight: hitTarget,
    flexDirection: "row",
    alignItems: "center",
    gap: 12,
    padding: 12,
    borderWidth: 1,
    borderRadius: radius.sm,
  },
  previewText: { flex: 1, fontFamily: fonts.bodyMedium, fontSize: 15, lineHeight: 20 },
  photo: { flex: 1, height: 200 },
  publish: {
    minHeight: 48,
    alignItems: "center",
    justifyContent: "center",
    paddingHorizontal: 20,
    paddingVertical: 12,
    borderRadius: radius.sm,
    overflow: "hidden",
  },
  publishLabel: { fontFamily: fonts.bodyBold, fontSize: 15, lineHeight: 20 },
});
