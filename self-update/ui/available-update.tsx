/*
 * Draws the step of the update that belongs to the phase of the download state, from the offer
 * through question, progress and verification to the installer or a failure. It keeps no state of
 * its own: a button calls the controller, and the next step appears when a new downloadState comes
 * in. Steps that offer a choice or a title share StepCard, while progress, the opening installer
 * and the failure have their own layout.
 */
import type { ReactNode } from "react";
import { ActivityIndicator, StyleSheet, Text, View } from "react-native";

import type { DownloadState } from "../download-state";
import type { AppManifest } from "../release-manifest";
import { formatBuildDate, percentOf } from "../update-wording";
import type { SelfUpdateController } from "../use-self-update";
import { UpdateProgress } from "./update-progress";

import { brokenAtDots } from "@/shell/text/line-breaks";
import { formatMegabytes } from "@/shell/text/megabytes";
import { Button } from "@/shell/ui/button";
import { Card } from "@/shell/ui/card";
import { InlineError } from "@/shell/ui/inline-error";
import { PrimaryButton } from "@/shell/ui/primary-button";
import { RetryButton } from "@/shell/ui/retry-button";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

type Props = { manifest: AppManifest; update: SelfUpdateController; downloadState: DownloadState };

/** The way from the offer to the installer, a step at a time. */
export function AvailableUpdate({ manifest, update, downloadState }: Props) {
  const { colors } = useTheme();
  const { phase, bytesWritten, totalBytes, bytesVerified, errorMessage } = downloadState;
  const size = brokenAtDots(formatMegabytes(manifest.sizeBytes));
  // There is no default, so a new phase needs a case of its own here, or nothing is drawn for it.
  switch (phase) {
    // After a cancel the offer comes back with a note, so the download can be started again from
    // the same card.
    case "idle":
    case "cancelled":
      return (
        <StepCard
          title={`Доступно обновление ${manifest.versionName}`}
          text={brokenAtDots(`${size} · собрано ${formatBuildDate(manifest.builtAt)}`)}
          note={phase === "cancelled" ? "Скачивание отменено." : undefined}
        >
          <PrimaryButton
            label="Скачать"
            onPress={() => update.beginDownload(manifest)}
            style={styles.choice}
          />
          <Button label="Не сейчас" onPress={() => update.dismiss(manifest)} style={styles.choice} />
        </StepCard>
      );
    // The controller's functions are handed over here without their object, so they have to work
    // when called on their own. beginDownload and dismiss are wrapped above because they need the
    // manifest and not the press event.
    case "confirm-metered":
      return (
        <StepCard
          title={`Скачивание по мобильному интернету, ${size}. Продолжить?`}
          borderColor={colors.gold}
          // It stands there for a moment on Wi-Fi, too, until the phone has told.
          isAnnounced={false}
        >
          <PrimaryButton label="Продолжить" onPress={update.confirmMeteredDownload} style={styles.choice} />
          <Button label="Отмена" onPress={update.cancelDownload} style={styles.choice} />
        </StepCard>
      );
    // The progress bar counts the bytes written, while the next case counts the bytes verified, so
    // it starts afresh for the second pass over the file.
    case "downloading":
      return (
        <Card style={styles.card}>
          <UpdateProgress
            label="Скачивание обновления"
            text="Скачано"
            percent={percentOf(bytesWritten, totalBytes)}
            tone="magenta"
          />
          <RetryButton label="Отмена" onPress={update.cancelDownload} />
        </Card>
      );
    // If the download never told its total, the size from the manifest takes its place: with
    // totalBytes 0, sizeBytes 40000000 and 10000000 bytes verified, the share is taken of
    // 40000000. The cancel button stays, since hashing a large file can take a while.
    case "verifying":
      return (
        <Card style={styles.card}>
          <UpdateProgress
            label="Проверка файла"
            text="Проверяем файл…"
            percent={percentOf(bytesVerified, totalBytes > 0 ? totalBytes : manifest.sizeBytes)}
            tone="cyan"
          />
          <RetryButton label="Отмена" onPress={update.cancelDownload} />
        </Card>
      );
    // The text prepares for the question that the system asks next, so that it doesn't come as a
    // surprise.
    case "ready":
      return (
        <StepCard
          title="Файл проверен, готов к установке."
          text="Система спросит разрешение установить приложение — это ожидаемо."
          borderColor={colors.cyan}
        >
          <PrimaryButton label="Установить" onPress={update.installNow} style={styles.choice} />
        </StepCard>
      );
    // There is no button here: the step ends when the state changes, not by a press.
    case "installing":
      return (
        <Card style={[styles.card, styles.opening]}>
          <ActivityIndicator color={colors.magenta} />
          <Text style={[styles.text, styles.openingText, { color: colors.text1 }]}>
            Открываем системный установщик…
          </Text>
        </Card>
      );
    // The fallback speaks of the download, so a failure of another kind has to bring its own
    // errorMessage. The retry starts with the download again, not with the step that failed.
    case "error":
      return (
        <View style={styles.failure}>
          <InlineError message={errorMessage ?? "Не удалось скачать обновление."} />
          <RetryButton onPress={update.retryDownload} />
        </View>
      );
  }
}

type StepCardProps = {
  title: string;
  text?: string;
  note?: string;
  borderColor?: string;
  /**
   * Whether a screen reader speaks the title by itself when it appears or changes. It is on unless
   * switched off, which suits a title that may vanish again at once.
   */
  isAnnounced?: boolean;
  /** The buttons. */
  children: ReactNode;
};

function StepCard({ title, text, note, borderColor, isAnnounced = true, children }: StepCardProps) {
  const { colors } = useTheme();
  // Without a borderColor no style is added, so the card keeps its own border. An absent text or
  // note takes up no room, not even the gap between the lines.
  return (
    <Card style={[styles.card, borderColor === undefined ? null : { borderColor }]}>
      <View style={styles.words}>
        <Text
          accessibilityLiveRegion={isAnnounced ? "polite" : "none"}
          style={[styles.title, { color: colors.text0 }]}
        >
          {title}
        </Text>
        {text ? <Text style={[styles.text, { color: colors.text1 }]}>{text}</Text> : null}
        {note ? <Text style={[styles.text, { color: colors.text1 }]}>{note}</Text> : null}
      </View>
      <View style={styles.choices}>{children}</View>
    </Card>
  );
}

/**
 * Two choices need 120 + 10 + 120 = 250 units side by side. In a narrower card the second wraps,
 * and flexGrow lets each fill its row. The shrinking openingText breaks into lines beside the
 * spinner where it would otherwise run out of the card.
 */
const styles = StyleSheet.create({
  card: { gap: 14 },
  words: { gap: 4 },
  title: { fontFamily: fonts.bodyBold, fontSize: 16, lineHeight: 22 },
  text: { fontFamily: fonts.body, fontSize: 14, lineHeight: 20 },
  choices: { flexDirection: "row", flexWrap: "wrap", gap: 10 },
  // Side by side, and one below the other when large letters need the room.
  choice: { flexGrow: 1, flexBasis: 120, minHeight: 48 },
  opening: { flexDirection: "row", alignItems: "center" },
  openingText: { flexShrink: 1 },
  failure: { gap: 12 },
});
