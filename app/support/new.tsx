import { Stack, useLocalSearchParams } from "expo-router";
import { useRef } from "react";
import type { TextInput } from "react-native";

import { parseSupportOrigin, type SupportOrigin } from "@/services/support/support-origins";
import { NewTicketForm } from "@/services/support/ui/new-ticket-form";
import { useNewTicket } from "@/services/support/use-new-ticket";
import { FormPage } from "@/shell/ui/form-page";
import { PrimaryButton } from "@/shell/ui/primary-button";

/** For what a field is told below it. */
const ROOM_BELOW_FIELD = 120;

export default function NewSupportTicketScreen() {
  const origin = parseSupportOrigin(useLocalSearchParams().from);
  return (
    <>
      <Stack.Screen options={{ headerShown: true, title: "Новое обращение" }} />
      <NewTicketPage key={origin} origin={origin} />
    </>
  );
}

function NewTicketPage({ origin }: { origin: SupportOrigin | null }) {
  const subjectField = useRef<TextInput>(null);
  const messageField = useRef<TextInput>(null);
  const ticket = useNewTicket(origin);
  const { error, sending, submit } = ticket;
  return (
    <FormPage
      roomBelowField={ROOM_BELOW_FIELD}
      message={error?.field === null ? error.text : null}
      footer={
        <PrimaryButton
          label="Отправить"
          busy={sending}
          onPress={() => {
            const wrong = submit();
            // It may have been scrolled away.
            if (wrong) (wrong === "subject" ? subjectField : messageField).current?.focus();
          }}
        />
      }
    >
      <NewTicketForm ticket={ticket} subjectField={subjectField} messageField={messageField} />
    </FormPage>
  );
}
