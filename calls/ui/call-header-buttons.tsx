import { useState } from "react";

import { useChatCalls } from "../call-context";
import type { ChatCallKind } from "../call-records";
import { canStartCall, showCallButtons } from "../room-call-rules";
import { CallIcon } from "./call-icon";
import { RoomHeaderButton } from "./room-header-button";

import type { ChatConversation } from "@/chat/records";
import { TabIcon } from "@/shell/ui/tab-icon";
import { useTheme } from "@/shell/ui/use-theme";

/** Starts a call from the room of two people. */
export function CallHeaderButtons({ conversation }: { conversation: ChatConversation | null }) {
  const { colors } = useTheme();
  const calls = useChatCalls();
  const [pressed, setPressed] = useState<ChatCallKind | null>(null);
  if (!calls || !conversation || !showCallButtons(conversation)) return null;
  const { phase, startedHere } = calls.state;
  // A start takes a moment, on a weak connection a long one, before the phase tells of it.
  const starting = phase === "idle" && startedHere;
  const disabled = !canStartCall(conversation) || phase !== "idle" || starting;
  const buttonFor = (kind: ChatCallKind) => ({
    disabled,
    busy: starting && pressed === kind,
    onPress() {
      setPressed(kind);
      calls.start(conversation.id, kind);
    },
  });
  return (
    <>
      <RoomHeaderButton label="Аудиозвонок" {...buttonFor("audio")}>
        <TabIcon name="calls" color={colors.text0} size={22} />
      </RoomHeaderButton>
      <RoomHeaderButton label="Видеозвонок" {...buttonFor("video")}>
        <CallIcon name="camera" color={colors.text0} size={24} />
      </RoomHeaderButton>
    </>
  );
}
