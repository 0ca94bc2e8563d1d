import { useNavigation } from "expo-router";
import { useEffect, useState } from "react";
import { ActivityIndicator, StyleSheet, Text, View } from "react-native";

import type { ChatApi } from "../../chat-api";
import { ChatIcon } from "../../ui/chat-icon";
import { formatVoiceTime } from "../voice-progress";
import {
  createVoiceRecorder,
  type VoiceRecorder,
  type VoiceRecorderListeners,
  type VoiceRecorderView,
} from "../voice-recorder";
import { canRecordVoice } from "../voice-recording-rules";
import { downsampleWaveform } from "../voice-waveform";
import { VoiceWaveformBars } from "./voice-waveform-bars";

import { useChatCalls } from "@/calls/call-context";
import { openPermissionSettings } from "@/shell/permission-settings";
import { useStore } from "@/shell/store";
import { PressArea } from "@/shell/ui/press-area";
import { RoundButton } from "@/shell/ui/round-button";
import { fonts, hitTarget, radius } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

type Props = VoiceRecorderListeners & {
  conversationId: string;
  chatApi: Pick<ChatApi, "upload">;
  /** The microphone stands there, but starts nothing. */
  disabled: boolean;
};

/** The microphone beside the message field. While it records it takes the whole row. */
export function VoiceRecorderControl(props: Props) {
  return <ConversationRecorder key={props.conversationId} {...props} />;
}

function ConversationRecorder({
  conversationId,
  chatApi,
  disabled,
  onSent,
  onUploadFailed,
  onRecordingChange,
}: Props) {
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
          void openPermissionSettings("к микрофону");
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
      disabled={disabled}
      onPress={() => void recorder.start()}
    />
  );
}

type MicrophoneProps = { isUploading: boolean; isAllowed: boolean; disabled: boolean; onPress: () => void };

function MicrophoneButton({ isUploading, isAllowed, disabled, onPress }: MicrophoneProps) {
  const { colors } = useTheme();
  const isOff = disabled || isUploading || !isAllowed;
  return (
    <RoundButton
      aria-label={isAllowed ? "Записать голосовое" : "Запись недоступна во время звонка"}
      aria-busy={isUploading}
      disabled={isOff}
      faded={isOff}
      onPress={onPress}
    >
      {isUploading ? (
        <ActivityIndicator size="small" color={colors.text0} />
      ) : (
        <ChatIcon name="microphone" color={colors.text0} />
      )}
    </RoundButton>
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
      <RoundButton aria-label="Отменить запись" onPress={recorder.cancel}>
        <ChatIcon name="trash" color={colors.text0} />
      </RoundButton>
      <RoundButton aria-label="Остановить и отправить запись" filled onPress={recorder.stop}>
        <ChatIcon name="stop" color={colors.onMint} />
      </RoundButton>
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
        <PressArea role="button" aria-label={spokenAction} onPress={onAction} style={styles.panelAction}>
          <Text style={[styles.panelActionLabel, { color: colors.text0 }]}>{action}</Text>
        </PressArea>
      ) : null}
    </View>
  );
}

const styles = StyleSheet.create({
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
