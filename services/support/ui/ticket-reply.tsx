import { useState } from "react";
import { StyleSheet, View } from "react-native";

import { SUPPORT_MESSAGE_MAX } from "../support-tickets";
import { beginReplyAnew } from "../ticket-reply";
import { keepReply, unsentReplies } from "../unsent-replies";

import { useStore } from "@/shell/store";
import { confirmTap } from "@/shell/ui/haptics";
import { InlineError } from "@/shell/ui/inline-error";
import { PrimaryButton } from "@/shell/ui/primary-button";
import { TextField } from "@/shell/ui/text-field";
import { useSingleAction } from "@/shell/use-single-action";

/** `onSend` tells why the reply didn't arrive; null when it did. */
type Props = { ticketId: string; onSend: (body: string) => Promise<string | null> };

export function TicketReply({ ticketId, onSend }: Props) {
  const unsent = useStore(unsentReplies)[ticketId] ?? "";
  const [sending, setSending] = useState<string | null>(null);
  const text = sending ?? unsent;
  const [error, setError] = useState<string | null>(null);
  const { busy, run } = useSingleAction();
  const body = text.trim();

  const send = async () => {
    confirmTap();
    setError(null);
    // The ticket may be opened anew meanwhile; what is on its way must not stand there as unsent.
    setSending(text);
    keepReply(ticketId, "");
    const failure = await onSend(body);
    if (failure !== null && !unsentReplies.get()[ticketId]) keepReply(ticketId, text);
    setSending(null);
    setError(failure);
  };
  return (
    <View style={styles.block}>
      <TextField
        multiline
        aria-label="Ответ в обращение"
        placeholder="Ваше сообщение"
        value={text}
        isKept
        onChangeText={(changed) => {
          keepReply(ticketId, changed);
          if (changed === "") beginReplyAnew(ticketId);
          setError(null);
        }}
        maxLength={SUPPORT_MESSAGE_MAX}
        readOnly={busy}
        style={styles.field}
      />
      {error === null ? null : <InlineError message={error} />}
      <PrimaryButton label="Отправить" busy={busy} disabled={body === ""} onPress={() => run(send)} />
    </View>
  );
}

const styles = StyleSheet.create({ block: { gap: 12 }, field: { maxHeight: 300 } });
