import { useEffect, useState } from "react";
import { ActivityIndicator, StyleSheet, Text, View } from "react-native";

import type { ChatAttachment } from "../../records";
import type { VoicePlace } from "../voice-playback";
import { createVoicePlayer, isVoiceBusy, voiceDuration } from "../voice-player";
import { formatVoiceTime, progressFromTime } from "../voice-progress";
import { formatVoiceSpeed, nextVoiceSpeed, setVoiceSpeed, voiceSpeedStore } from "../voice-speed";
import { flatWaveform } from "../voice-waveform";
import { PlayPauseIcon } from "./play-pause-icon";
import { VoiceWaveformBars } from "./voice-waveform-bars";

import { useStore } from "@/shell/store";
import { PressArea } from "@/shell/ui/press-area";
import { RoundButton } from "@/shell/ui/round-button";
import { fonts, hitTarget, radius } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";
import { usePersisted } from "@/shell/use-persisted";

type Props = {
  attachment: ChatAttachment;
  /** An incoming call rings. */
  interrupted: boolean;
  place: VoicePlace;
};

export function VoiceMessagePlayer({ attachment, interrupted, place }: Props) {
  const { colors } = useTheme();
  if (!attachment.url) {
    return (
      <View style={[styles.unavailable, { borderColor: colors.glassBorder }]}>
        <Text style={[styles.notice, { color: colors.text1 }]}>Голосовое недоступно</Text>
      </View>
    );
  }
  return <Player attachment={attachment} url={attachment.url} interrupted={interrupted} place={place} />;
}

function Player({ attachment, url, interrupted, place }: Props & { url: string }) {
  const { colors } = useTheme();
  const durationSec = attachment.durationSec ?? 0;
  const { conversationId, order } = place;
  const [player] = useState(() => createVoicePlayer(attachment.id));
  const view = useStore(player);
  useEffect(
    () => player.show({ url, durationSec, conversationId, order }),
    [player, url, durationSec, conversationId, order],
  );
  useEffect(() => player.close, [player]);
  useEffect(() => {
    if (interrupted) player.pause();
  }, [player, interrupted]);

  const { status, errorText, recordingNotice } = view;
  const duration = voiceDuration(view, durationSec);
  const showsPosition = status.isLoaded && (status.playing || status.currentTime > 0);
  const levels = attachment.waveform?.length ? attachment.waveform : flatWaveform();
  const notice = recordingNotice ? "Сначала закончите запись" : errorText;

  return (
    <View style={styles.row}>
      <PlayButton
        playing={status.playing}
        busy={isVoiceBusy(view)}
        failed={errorText !== null}
        onPress={player.press}
      />
      <View style={styles.body}>
        {notice !== null ? (
          <Text
            role="alert"
            accessibilityLiveRegion="polite"
            numberOfLines={2}
            style={[styles.notice, { color: colors.text1 }]}
          >
            {notice}
          </Text>
        ) : (
          <>
            <VoiceWaveformBars
              levels={levels}
              playedRatio={progressFromTime(status.currentTime, duration)}
              colorPlayed={colors.cyan}
              colorRest={colors.text2}
              onSeek={player.seek}
              onDrag={player.drag}
              height={24}
            />
            <View style={styles.line}>
              <Text style={[styles.time, { color: colors.text1 }]}>
                {formatVoiceTime(showsPosition ? status.currentTime : duration)}
              </Text>
              <SpeedChip />
            </View>
          </>
        )}
      </View>
    </View>
  );
}

type PlayButtonProps = { playing: boolean; busy: boolean; failed: boolean; onPress: () => void };

function PlayButton({ playing, busy, failed, onPress }: PlayButtonProps) {
  const { colors } = useTheme();
  return (
    <RoundButton
      aria-label={failed ? "Повторить загрузку записи" : playing ? "Пауза" : "Слушать"}
      aria-busy={busy}
      filled={!failed}
      onPress={onPress}
    >
      {busy ? (
        <ActivityIndicator size="small" color={colors.onMint} />
      ) : (
        <PlayPauseIcon playing={playing} error={failed} color={failed ? colors.text0 : colors.onMint} />
      )}
    </RoundButton>
  );
}

function SpeedChip() {
  const { colors } = useTheme();
  const speed = usePersisted(voiceSpeedStore);
  const label = formatVoiceSpeed(speed);
  return (
    <PressArea
      role="button"
      aria-label={`Скорость ${label}, сменить`}
      onPress={() => void setVoiceSpeed(nextVoiceSpeed(speed))}
      style={styles.speedTarget}
    >
      <View style={[styles.speed, { backgroundColor: colors.glass, borderColor: colors.glassBorder }]}>
        <Text style={[styles.speedLabel, { color: colors.text0 }]}>{label}</Text>
      </View>
    </PressArea>
  );
}

const LINE_HEIGHT = 24;

const styles = StyleSheet.create({
  row: { flexDirection: "row", alignItems: "center", gap: 10, minWidth: 220 },
  body: { flex: 1, minHeight: 24 + LINE_HEIGHT, justifyContent: "center" },
  line: {
    height: LINE_HEIGHT,
    flexDirection: "row",
    alignItems: "center",
    justifyContent: "space-between",
  },
  time: { fontFamily: fonts.bodyMedium, fontSize: 12, fontVariant: ["tabular-nums"] },
  // Reaches below the line: the bars above have a touch area of their own.
  speedTarget: {
    minWidth: hitTarget,
    height: hitTarget,
    marginTop: hitTarget - LINE_HEIGHT,
    alignItems: "flex-end",
  },
  speed: {
    minWidth: 36,
    height: LINE_HEIGHT - 2,
    marginTop: 2,
    paddingHorizontal: 7,
    alignItems: "center",
    justifyContent: "center",
    borderWidth: 1,
    borderRadius: LINE_HEIGHT / 2,
  },
  speedLabel: { fontFamily: fonts.bodySemiBold, fontSize: 12, fontVariant: ["tabular-nums"] },
  notice: { fontFamily: fonts.body, fontSize: 14, lineHeight: 19 },
  unavailable: { paddingHorizontal: 12, paddingVertical: 10, borderWidth: 1, borderRadius: radius.sm },
});
