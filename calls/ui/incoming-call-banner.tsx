/*
 * Shows a ringing call as a floating card with the companion's avatar and name, the kind of call
 * and two answers. It keeps no state of its own: the call context supplies the call, a press goes
 * to its decline or accept, and the card disappears once the phase is no longer "incoming". While
 * answeringHere is set, the words turn to "Соединение…" and both buttons stay.
 */
import { StyleSheet, Text, View } from "react-native";

import { useChatCalls } from "../call-context";
import { companionOf } from "../call-state";
import { FloatingCard } from "./floating-card";

import { ChatAvatar } from "@/shell/ui/chat-avatar";
import { confirmTap } from "@/shell/ui/haptics";
import { fonts } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";
import { useTheme } from "@/shell/ui/use-theme";

/** A call that rings, over whatever the member is looking at. */
export function IncomingCallBanner() {
  const { colors } = useTheme();
  const calls = useChatCalls();
  const call = calls?.state.call;
  // This return has to stay below the hooks, which must run in the same order on every render.
  // Past it, calls and call are known to exist.
  if (!calls || !call || calls.state.phase !== "incoming") return null;

  const { id, name, avatarUrl } = companionOf(call, calls.selfId);
  // Any kind other than "video" is announced as an audio call.
  const kind = call.kind === "video" ? "Входящий видеозвонок" : "Входящий аудиозвонок";
  // It changes the spoken label together with the visible line, so a screen reader also learns
  // that the answer is under way.
  const { answeringHere } = calls.state;
  return (
    <FloatingCard>
      <View style={styles.content}>
        <View
          accessible
          role="alert"
          aria-label={answeringHere ? `Соединение… ${name}` : `${kind} от ${name}`}
          accessibilityLiveRegion="assertive"
          style={styles.caller}
        >
          <ChatAvatar id={id} name={name} uri={avatarUrl} size={48} />
          <View style={styles.texts}>
            <Text numberOfLines={1} style={[styles.name, { color: colors.text0 }]}>
              {name}
            </Text>
            {/* Microphone and server may keep an answer waiting, which has to be seen. */}
            <Text style={[styles.kind, { color: colors.text1 }]}>{answeringHere ? "Соединение…" : kind}</Text>
          </View>
        </View>
        <View style={styles.answers}>
          <Answer label="Отклонить" spokenLabel="Отклонить звонок" onPress={calls.decline} />
          <Answer label="Ответить" spokenLabel="Ответить на звонок" filled onPress={calls.accept} />
        </View>
      </View>
    </FloatingCard>
  );
}

/** The two words have to fit beside each other. */
const ANSWER_FONT_SCALE_MAX = 1.3;

/**
 * The label is the short word on the button; spokenLabel replaces it for a screen reader, which
 * needs the whole action.
 */
type AnswerProps = { label: string; spokenLabel: string; filled?: boolean; onPress: () => void };

function Answer({ label, spokenLabel, filled = false, onPress }: AnswerProps) {
  const { colors } = useTheme();
  return (
    <Touchable
      aria-label={spokenLabel}
      rippleColor={filled ? colors.onAccent : undefined}
      onPress={() => {
        // The tick comes first, so the finger feels the press even if the call takes time to
        // react.
        confirmTap();
        onPress();
      }}
      style={[
        styles.answer,
        { borderColor: filled ? colors.magenta : colors.text2 },
        filled && { backgroundColor: colors.magenta },
      ]}
    >
      <Text
        numberOfLines={1}
        maxFontSizeMultiplier={ANSWER_FONT_SCALE_MAX}
        style={[styles.answerText, { color: filled ? colors.onAccent : colors.text0 }]}
      >
        {label}
      </Text>
    </Touchable>
  );
}

/**
 * The two answers share the row equally. In a card 362 wide, borders and padding leave 328, and
 * without the gap of 16 each button gets 156.
 */
const styles = StyleSheet.create({
  content: { gap: 16, padding: 16 },
  caller: { flexDirection: "row", alignItems: "center", gap: 12 },
  texts: { flex: 1, gap: 2 },
  name: { fontFamily: fonts.bodyBold, fontSize: 17, lineHeight: 23 },
  kind: { fontFamily: fonts.body, fontSize: 14, lineHeight: 20 },
  answers: { flexDirection: "row", gap: 16 },
  answer: {
    flex: 1,
    minHeight: 52,
    alignItems: "center",
    justifyContent: "center",
    paddingHorizontal: 8,
    paddingVertical: 10,
    borderWidth: 1,
    borderRadius: 26,
    overflow: "hidden",
  },
  answerText: { fontFamily: fonts.bodyBold, fontSize: 16, lineHeight: 22, textAlign: "center" },
});
