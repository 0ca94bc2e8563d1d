import { useEffect, useEffectEvent, useState } from "react";
import { StyleSheet, View } from "react-native";

import type { StatusMedia } from "../statuses-api";
import { LateSpinner } from "./late-spinner";

import { useChatCalls } from "@/calls/call-context";
import { stopActiveVoicePlayback } from "@/chat/voice/voice-playback";
import { useGroupCalls } from "@/group-calls/group-call-context";
import { PlayGlyph } from "@/media/ui/media-glyphs";
import { onAppPhaseChange } from "@/platform/app-state";
import { VideoClip, type VideoClipEvent } from "@/platform/video-clip";
import { announceAudioStart, onYield } from "@/shell/audio/audio-arbiter";
import { CentredText } from "@/shell/ui/centred-text";
import { fonts } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";
import { useTheme } from "@/shell/ui/use-theme";

type Props = {
  media: StatusMedia;
  label: string;
  paused: boolean;
  onProgress: (fraction: number) => void;
  /** It has played to its end, or can't be played. */
  onEnded: () => void;
};

type Phase = "waiting" | "playing" | "interrupted" | "ended" | "failed";

/** A clip with its sound, which takes its turn with all other sound of the app. */
export function StatusVideo({ media, label, paused, onProgress, onEnded }: Props) {
  const { colors } = useTheme();
  const [phase, setPhase] = useState<Phase>("waiting");
  const inCall = useInCall();
  const over = phase === "ended" || phase === "failed";
  const playing = !paused && phase !== "interrupted" && !over;

  function receive(event: VideoClipEvent): void {
    if (event.type !== "time") setPhase(event.type);
    else if (event.duration > 0) onProgress(Math.min(1, event.at / event.duration));
  }

  const end = useEffectEvent(onEnded);
  useEffect(() => {
    if (over && !paused) end();
  }, [over, paused]);

  // In a call the others would hear it.
  const sounds = playing && !inCall;
  useEffect(() => {
    if (!sounds) return;
    stopActiveVoicePlayback();
    announceAudioStart("voice");
    return onYield("voice", () => setPhase("interrupted"));
  }, [sounds]);

  // Whatever took the sound while the member was away, they are back for the clip.
  useEffect(
    () =>
      onAppPhaseChange((app) => {
        if (app === "active") setPhase((current) => (current === "interrupted" ? "waiting" : current));
      }),
    [],
  );

  return (
    <View style={styles.frame}>
      <View accessible role="img" aria-label={label} style={styles.picture}>
        <VideoClip
          uri={media.url}
          playing={playing}
          muted={inCall}
          onEvent={receive}
          style={StyleSheet.absoluteFill}
        />
        {phase === "waiting" ? <LateSpinner /> : null}
      </View>
      {phase === "failed" ? (
        <CentredText style={[styles.failure, { color: colors.text0 }]}>Видео не загрузилось</CentredText>
      ) : null}
      {phase === "interrupted" ? (
        <Touchable
          aria-label="Продолжить видео"
          onPress={() => setPhase("waiting")}
          style={[styles.resume, { backgroundColor: colors.scrim }]}
        >
          <PlayGlyph color={colors.text0} size={40} />
        </Touchable>
      ) : null}
    </View>
  );
}

function useInCall(): boolean {
  const call = useChatCalls()?.state.phase ?? "idle";
  const groupCall = useGroupCalls()?.state.phase ?? "idle";
  return [call, groupCall].some((phase) => phase !== "idle" && phase !== "ended");
}

const styles = StyleSheet.create({
  frame: { flex: 1, alignItems: "center", justifyContent: "center", pointerEvents: "box-none" },
  picture: { ...StyleSheet.absoluteFill, pointerEvents: "none" },
  failure: { paddingHorizontal: 32, fontFamily: fonts.body, fontSize: 16, lineHeight: 24 },
  resume: {
    width: 72,
    height: 72,
    alignItems: "center",
    justifyContent: "center",
    borderRadius: 36,
    overflow: "hidden",
  },
});
