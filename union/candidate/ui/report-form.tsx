import { StyleSheet, Text } from "react-native";

import { REPORT_COMMENT_MAX, REPORT_REASONS } from "../report";
import type { Report } from "../use-report";

import { FieldNote, FormField } from "@/shell/ui/form-field";
import { FormPage } from "@/shell/ui/form-page";
import { OptionChips } from "@/shell/ui/option-chips";
import { PrimaryButton } from "@/shell/ui/primary-button";
import { TextField } from "@/shell/ui/text-field";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

/** For the count below the field. */
const ROOM_BELOW_FIELD = 120;

type Props = { report: Report; title: string };

export function ReportForm({ report, title }: Props) {
  const { colors } = useTheme();
  const { reason, comment, sending } = report;
  return (
    <FormPage
      roomBelowField={ROOM_BELOW_FIELD}
      message={report.error}
      footer={<PrimaryButton label="Отправить жалобу" busy={sending} onPress={report.send} />}
    >
      <Text role="heading" style={[styles.title, { color: colors.text0 }]}>
        {title}
      </Text>
      <OptionChips
        label="Что случилось"
        options={REPORT_REASONS}
        value={reason}
        onChange={report.setReason}
        disabled={sending}
      />
      <FormField label="Подробности — по желанию">
        <TextField
          multiline
          aria-label="Комментарий к жалобе"
          placeholder="Что произошло?"
          value={comment}
          onChangeText={report.setComment}
          maxLength={REPORT_COMMENT_MAX}
          readOnly={sending}
          style={styles.comment}
        />
        <FieldNote>{`Осталось символов: ${REPORT_COMMENT_MAX - comment.length}`}</FieldNote>
      </FormField>
    </FormPage>
  );
}

const styles = StyleSheet.create({
  title: { fontFamily: fonts.displayBold, fontSize: 20, lineHeight: 28 },
  // However long the text grows, its count stays in sight.
  comment: { maxHeight: 300 },
});
