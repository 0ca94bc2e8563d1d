import { Stack, useLocalSearchParams } from "expo-router";
import { useRef } from "react";
import { StyleSheet, View, type ScrollView } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import type { SupportThread } from "@/services/support/support-api";
import { acceptsReplies } from "@/services/support/support-tickets";
import { TicketMessages, TicketSummary } from "@/services/support/ui/ticket-messages";
import { TicketReply } from "@/services/support/ui/ticket-reply";
import { useSupportTicket } from "@/services/support/use-support";
import { FieldNote } from "@/shell/ui/form-field";
import { PersonKeyboardAwareScroll } from "@/shell/ui/keyboard";
import { ReloadError } from "@/shell/ui/load-error";
import { LoadFailure } from "@/shell/ui/load-failure";
import { TicketsSkeleton } from "@/shell/ui/skeletons";

export default function SupportTicketScreen() {
  const { id } = useLocalSearchParams<{ id: string }>();
  return <TicketPage key={id} id={id} />;
}

function TicketPage({ id }: { id: string }) {
  const { ticket, error, loading, load, reply } = useSupportTicket(id);
  return (
    <>
      <Stack.Screen
        options={{ headerShown: true, title: ticket ? `Обращение №${ticket.number}` : "Обращение" }}
      />
      {ticket ? (
        <Thread
          ticket={ticket}
          reloadError={error?.message ?? null}
          onReply={(body) => reply(body, ticket)}
        />
      ) : error ? (
        <LoadFailure message={error.message} retrying={loading} onRetry={error.retryable ? load : null} />
      ) : (
        <View style={styles.content}>
          <TicketsSkeleton label="Загружаем обращение" />
        </View>
      )}
    </>
  );
}

type ThreadProps = {
  ticket: SupportThread;
  reloadError: string | null;
  onReply: (body: string) => Promise<string | null>;
};

function Thread({ ticket, reloadError, onReply }: ThreadProps) {
  const { bottom } = useSafeAreaInsets();
  const scroll = useRef<ScrollView>(null);
  // Whoever has an answer has come to read it, and it is the last message.
  const toEnd = useRef(ticket.firstResponseAt !== null);

  const send = async (body: string) => {
    const failure = await onReply(body);
    toEnd.current = failure === null;
    return failure;
  };
  return (
    <PersonKeyboardAwareScroll
      ref={(view) => {
        scroll.current = view;
      }}
      bottomOffset={96}
      onContentSizeChange={() => {
        if (toEnd.current) scroll.current?.scrollToEnd({ animated: false });
        toEnd.current = false;
      }}
      contentContainerStyle={[styles.content, { paddingBottom: bottom + 24 }]}
    >
      <TicketSummary ticket={ticket} />
      {reloadError === null ? null : <ReloadError message={reloadError} retrying={false} onRetry={null} />}
      <TicketMessages messages={ticket.messages} />
      {acceptsReplies(ticket.status) ? (
        <TicketReply ticketId={ticket.id} onSend={send} />
      ) : (
        <FieldNote>Обращение закрыто. Если вопрос вернулся — напишите новое.</FieldNote>
      )}
    </PersonKeyboardAwareScroll>
  );
}

const styles = StyleSheet.create({ content: { gap: 12, paddingHorizontal: 16, paddingTop: 12 } });
