/*
 * Turns the current step between the member and a person into a single card: a link to one's own
 * profile, a progress note, open contacts, a notice of waiting, or a request form. The step is
 * decided by the caller, and nothing here moves it on. Opening a chat is handled inside, with its
 * own busy and error state, while sending a request is passed back through `onSendRequest`.
 */
import { useRouter } from "expo-router";
import { useState, type ReactNode } from "react";
import { ActivityIndicator, StyleSheet, Text, View } from "react-native";

import { CONTACTS_REQUEST_STATUS_LABELS } from "../contact-requests";
import type { Person, PersonContacts } from "../people-api";
import type { PersonStep } from "../person-card";
import { PERSON_SCREEN } from "../use-person";
import { PeopleDetails } from "./people-details";
import { PersonRequestForm } from "./person-request-form";

import { useDirectChat } from "@/chat/use-direct-chat";
import { screenErrorText } from "@/shell/api/error-text";
import { Card } from "@/shell/ui/card";
import { confirmTap } from "@/shell/ui/haptics";
import { InlineError } from "@/shell/ui/inline-error";
import { PrimaryButton } from "@/shell/ui/primary-button";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";
import { useSingleAction } from "@/shell/use-single-action";

type Props = {
  person: Person;
  step: PersonStep;
  /**
   * Only the "ask" step uses this and `onSendRequest`; the other steps ignore both.
   */
  remainingToday: number | null;
  onSendRequest: (message: string) => Promise<void>;
};

/** The one thing that the member can do with this person now. */
export function PersonContactCard({ person, step, remainingToday, onSendRequest }: Props) {
  const { colors } = useTheme();
  const router = useRouter();
  // There is no default branch, so a kind added to `PersonStep` shows nothing until it gets a case
  // here.
  switch (step.kind) {
    case "own":
      return (
        <Frame title="Это ваша карточка" text="Так вас видят другие участники справочника.">
          <PrimaryButton label="Изменить профиль" onPress={() => router.push("/profile")} />
        </Frame>
      );
    // Keeps the form away until it is known whether a request was already sent.
    case "checking":
      return (
        <Card style={styles.checking}>
          <ActivityIndicator size="small" color={colors.magenta} />
          <Text style={[styles.text, { color: colors.text1 }]}>Проверяем, отправляли ли вы запрос…</Text>
        </Card>
      );
    // `step.contacts` is within reach only because the case narrows the type. A component of its
    // own keeps the chat hook and the error state out of the other steps.
    case "write":
      return <OpenContacts person={person} contacts={step.contacts} />;
    case "waiting":
      return (
        <Frame
          title="Запрос отправлен, ждём ответа"
          text="Человек сам решает, открывать ли контакты. Отозвать запрос можно на вкладке «Запросы»."
        />
      );
    // The form gets its state afresh each time this step appears, since leaving the step unmounts
    // it.
    case "ask":
      return (
        <Frame
          title="Запросить контакт"
          text="Способы связи откроются, только если человек согласится. Коротко напишите, зачем вы обращаетесь."
        >
          <PersonRequestForm remainingToday={remainingToday} onSend={onSendRequest} />
        </Frame>
      );
  }
}

/**
 * Lists the contacts and offers a chat next to them. The button starts `write` through `run`,
 * which supplies the `busy` flag the button shows.
 */
function OpenContacts({ person, contacts }: { person: Person; contacts: PersonContacts }) {
  const openChat = useDirectChat();
  const { busy, run } = useSingleAction();
  const [error, setError] = useState<string | null>(null);

  async function write(): Promise<void> {
    confirmTap();
    // Cleared before the attempt, so the message of an earlier failure doesn't stand beside a new
    // try.
    setError(null);
    try {
      await openChat(person.userId);
    } catch (failure) {
      // The failure is caught here and becomes state, so the promise given to `run` resolves even
      // when the chat couldn't be opened.
      setError(screenErrorText(PERSON_SCREEN, failure, "Не удалось открыть переписку"));
    }
  }

  return (
    <Frame title={CONTACTS_REQUEST_STATUS_LABELS.accepted}>
      <PeopleDetails contacts={contacts} />
      {error === null ? null : <InlineError message={error} />}
      <PrimaryButton
        label="Написать"
        spokenLabel={`Написать ${person.name}`}
        busy={busy}
        onPress={() => run(write)}
      />
    </Frame>
  );
}

/**
 * The common shell of the steps with a heading. Title and text are grouped in a view of their own,
 * so 4 points separate them from each other and 16 separate the group from the children.
 */
function Frame({ title, text, children }: { title: string; text?: string; children?: ReactNode }) {
  const { colors } = useTheme();
  return (
    <Card style={styles.card}>
      <View style={styles.texts}>
        <Text role="heading" style={[styles.title, { color: colors.text0 }]}>
          {title}
        </Text>
        {text ? <Text style={[styles.text, { color: colors.text1 }]}>{text}</Text> : null}
      </View>
      {children}
    </Card>
  );
}

/**
 * `flexShrink` on the text lets it wrap beside the spinner in the "checking" row instead of
 * running past the edge.
 */
const styles = StyleSheet.create({
  card: { gap: 16 },
  checking: { flexDirection: "row", alignItems: "center", gap: 12 },
  texts: { gap: 4 },
  title: { fontFamily: fonts.bodyBold, fontSize: 16, lineHeight: 22 },
  text: { flexShrink: 1, fontFamily: fonts.body, fontSize: 14, lineHeight: 20 },
});
