import type { RefObject } from "react";
import { StyleSheet, Text, type TextInput } from "react-native";

import { attachedReport, messageRoom, type SupportDraft } from "../support-draft";
import { SUPPORT_SUBJECT_MAX } from "../support-tickets";
import { TICKET_CATEGORY_LABELS, TICKET_CATEGORY_ORDER } from "../ticket-labels";
import type { DraftField, NewTicket } from "../use-new-ticket";
import { DeviceReportCard } from "./device-report-card";

import { FieldNote, FormField } from "@/shell/ui/form-field";
import { InlineError } from "@/shell/ui/inline-error";
import { OptionChips } from "@/shell/ui/option-chips";
import { TextField } from "@/shell/ui/text-field";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

const CATEGORIES = TICKET_CATEGORY_ORDER.map((value) => ({ value, label: TICKET_CATEGORY_LABELS[value] }));
/** The counter appears when so little room is left. */
const COUNTED_FROM = 500;

type Props = {
  ticket: NewTicket;
  subjectField: RefObject<TextInput | null>;
  messageField: RefObject<TextInput | null>;
};

export function NewTicketForm({ ticket, subjectField, messageField }: Props) {
  const { draft, report, error, sending, change } = ticket;
  const errorOf = (field: DraftField) => (error?.field === field ? error.text : null);
  const [subjectError, messageError] = [errorOf("subject"), errorOf("message")];
  return (
    <>
      <OptionChips
        label="О чём"
        options={CATEGORIES}
        value={draft.category}
        onChange={(category) => change({ category })}
        disabled={sending}
      />
      <FormField label="Тема">
        <TextField
          ref={subjectField}
          invalid={subjectError !== null}
          aria-label="Тема обращения"
          placeholder="Коротко о вопросе"
          value={draft.subject}
          onChangeText={(subject) => change({ subject })}
          maxLength={SUPPORT_SUBJECT_MAX}
          readOnly={sending}
        />
        {subjectError === null ? null : <InlineError message={subjectError} />}
      </FormField>
      <FormField label="Что случилось">
        <TextField
          ref={messageField}
          multiline
          invalid={messageError !== null}
          aria-label="Текст обращения"
          placeholder="Что делали, что ожидали, что произошло"
          value={draft.message}
          onChangeText={(message) => change({ message })}
          readOnly={sending}
          style={styles.message}
        />
        <RoomLeft draft={draft} report={report} />
        {messageError === null ? null : <InlineError message={messageError} />}
      </FormField>
      {report === "" ? null : (
        <DeviceReportCard
          report={report}
          attached={draft.attachDevice}
          onChange={(attachDevice) => change({ attachDevice })}
          disabled={sending}
        />
      )}
      <FieldNote>
        Ответ придёт в «Поддержку» на экране «Аккаунт» и уведомлением. Обращение видно и на сайте.
      </FieldNote>
    </>
  );
}

function RoomLeft({ draft, report }: { draft: SupportDraft; report: string }) {
  const { colors } = useTheme();
  const room = messageRoom(attachedReport(draft, report));
  const { length } = draft.message.trim();
  if (length <= room - COUNTED_FROM) return null;
  return (
    <Text style={[styles.counter, { color: length > room ? colors.text0 : colors.text1 }]}>
      {`${length} из ${room} знаков`}
    </Text>
  );
}

const styles = StyleSheet.create({
  // However long the text grows, its counter stays in sight.
  message: { maxHeight: 300 },
  counter: { fontFamily: fonts.bodySemiBold, fontSize: 13, lineHeight: 18 },
});
