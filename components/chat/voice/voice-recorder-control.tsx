import { useNavigation } from "expo-router";
import { useEffect, useState } from "react";
import { ActivityIndicator, Pressable, StyleSheet, Text, View } from "react-native";

import { RecorderIcon } from "./recorder-icons";
import { VoiceWaveformBars } from "./voice-waveform-bars";

import { useChatCalls } from "@/calls/call-context";
import type { ChatApi } from "@/chat/chat-api";
import { canRecordVoice, downsampleWaveform, formatVoiceTime } from "@/chat/voice-recording-rules";
import {
  createVoiceRecorder,
  type VoiceRecorder,
  type VoiceRecorderListeners,
  type VoiceRecorderView,
} from "@/chat/voice/voice-recorder";
import { showAlert } from "@/platform/alert";
import { openAppSettings } from "@/platform/browser";
import { useStore } from "@/shell/store";
import { fonts, hitTarget, radius, ripple } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

type Props = VoiceRecorderListeners & {
  conversationId: string;
  chatApi: Pick<ChatApi, "upload">;
};

/** The microphone beside the message field. While it records it takes the whole row. */
export function VoiceRecorderControl(props: Props) {
  return <ConversationRecorder key={props.conversationId} {...props} />;
}

function ConversationRecorder({ conversationId, chatApi, onSent, onUploadFailed, onRecordingChange }: Props) {
  const navigation = useNavigation();
  const callPhase = useChatCalls()?.state.phase ?? "idle";
  const [recorder] = useState(() => createVoiceRecorder(conversationId, chatApi));
  const view = useStore(recorder);
  useEffect(
    () => recorder.listen({ onSent, onUploadFailed, onRecordingChange }),
    [recorder, onSent, onUploadFailed, onRecordingChange],
  );
  useEffect(() => recorder.open(), [recorder]);
  useEffect(() => navigation.addListener("blur", recorder.blur), [navigation, recorder]);
  useEffect(() => recorder.setCallPhase(callPhase), [recorder, callPhase]);

  if (view.micDenied) {
    return (
      <Panel
        text="Нет доступа к микрофону"
        action="Открыть настройки"
        spokenAction="Открыть настройки приложения"
        onAction={() => {
          recorder.leaveForSettings();
          void openSettings();
        }}
      />
    );
  }
  if (view.backgroundNotice && view.phase === "idle") {
    return <Panel text="Запись остановлена — приложение сворачивали" />;
  }
  if (view.phase === "error") {
    return <Panel text={view.error ?? ""} isWarning action="Понятно" onAction={recorder.dismissError} />;
  }
  if (view.phase === "recording") return <RecordingRow recorder={recorder} view={view} />;
  return (
    <MicrophoneButton
      isUploading={view.phase === "uploading"}
      isAllowed={canRecordVoice(callPhase)}
      onPress={() => void recorder.start()}
    />
  );
}

async function openSettings(): Promise<void> {
  try {
    await openAppSettings();
  } catch {
    showAlert({ title: "Не получилось", message: "Откройте настройки сами и разрешите доступ к микрофону." });
  }
}

type MicrophoneProps = { isUploading: boolean; isAllowed: boolean; onPress: () => void };

function MicrophoneButton({ isUploading, isAllowed, onPress }: MicrophoneProps) {
  const { colors } = useTheme();
  const disabled = isUploading || !isAllowed;
  return (
    <Pressable
      role="button"
      aria-label={isAllowed ? "Записать голосовое" : "Запись недоступна во время звонка"}
      aria-busy={isUploading}
      disabled={disabled}
      onPress={onPress}
      android_ripple={ripple(colors.glassBorder)}
      style={[
        styles.button,
        { backgroundColor: colors.glass, borderColor: colors.glassBorder },
        disabled && styles.disabled,
      ]}
    >
      {isUploading ? (
        <ActivityIndicator size="small" color={colors.text0} />
      ) : (
        <RecorderIcon name="microphone" color={colors.text0} />
      )}
    </Pressable>
  );
}

function RecordingRow({ recorder, view }: { recorder: VoiceRecorder; view: VoiceRecorderView }) {
  const { colors } = useTheme();
  const levels = view.levels.length > 0 ? downsampleWaveform(view.levels) : [10];
  return (
    <View style={styles.row}>
      <View style={[styles.timer, { backgroundColor: colors.glass, borderColor: colors.glassBorder }]}>
        <View style={[styles.dot, { backgroundColor: colors.warning }]} />
        <Text style={[styles.time, { color: colors.text0 }]}>{formatVoiceTime(view.elapsedSec)}</Text>
        <View style={styles.bars}>
          <VoiceWaveformBars levels={levels} colorRest={colors.warning} height={18} />
        </View>
      </View>
      <Pressable
        role="button"
        aria-label="Отменить запись"
        onPress={recorder.cancel}
        android_ripple={ripple(colors.glassBorder)}
        style={[styles.button, { backgroundColor: colors.glass, borderColor: colors.glassBorder }]}
      >
        <RecorderIcon name="trash" color={colors.text0} />
      </Pressable>
      <Pressable
        role="button"
        aria-label="Остановить и отправить запись"
        onPress={recorder.stop}
        android_ripple={ripple(colors.onMint)}
        style={[styles.button, { backgroundColor: colors.mint, borderColor: colors.mint }]}
      >
        <RecorderIcon name="stop" color={colors.onMint} />
      </Pressable>
    </View>
  );
}

type PanelProps = {
  text: string;
  isWarning?: boolean;
  action?: string;
  spokenAction?: string;
  onAction?: () => void;
};

function Panel({ text, isWarning = false, action, spokenAction = action, onAction }: PanelProps) {
  const { colors } = useTheme();
  return (
    <View style={[styles.panel, { backgroundColor: colors.glass, borderColor: colors.glassBorder }]}>
      <Text
        role="alert"
        accessibilityLiveRegion="polite"
        numberOfLines={2}
        style={[styles.panelText, { color: isWarning ? colors.warning : colors.text1 }]}
      >
        {text}
      </Text>
      {action ? (
        <Pressable role="button" aria-label={spokenAction} onPress={onAction} style={styles.panelAction}>
          <Text style={[styles.panelActionLabel, { color: colors.text0 }]}>{action}</Text>
        </Pressable>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
  button: {
    width: hitTarget,
    height: hitTarget,
    alignItems: "center",
    justifyContent: "center",
    borderWidth: 1,
    borderRadius: hitTarget / 2,
    overflow: "hidden",
  },
  disabled: { opacity: 0.5 },
  row: { flex: 1, flexDirection: "row", alignItems: "center", gap: 8 },
  timer: {
    flex: 1,
    height: hitTarget,
    paddingHorizontal: 14,
    flexDirection: "row",
    alignItems: "center",
    gap: 8,
    borderWidth: 1,
    borderRadius: hitTarget / 2,
  },
  dot: { width: 8, height: 8, borderRadius: 4 },
  time: { minWidth: 34, fontFamily: fonts.bodySemiBold, fontSize: 14, fontVariant: ["tabular-nums"] },
  bars: { flex: 1 },
  panel: {
    width: "100%",
    minHeight: hitTarget + 2,
    flexDirection: "row",
    alignItems: "center",
    gap: 12,
    paddingHorizontal: 14,
    borderWidth: 1,
    borderRadius: radius.sm,
  },
  panelText: { flex: 1, paddingVertical: 6, fontFamily: fonts.body, fontSize: 14, lineHeight: 19 },
  panelAction: { minHeight: hitTarget, justifyContent: "center" },
  panelActionLabel: { fontFamily: fonts.bodySemiBold, fontSize: 14, textDecorationLine: "underline" },
});
