import { ActivityIndicator, StyleSheet, Text } from "react-native";

import { deletionSentence, isDeletionScheduled } from "../deletion";
import type { AccountDeletionStatus } from "../deletion-api";
import { AccountSection } from "./account-section";

import { Button } from "@/shell/ui/button";
import { Card } from "@/shell/ui/card";
import { confirmButtonPalette } from "@/shell/ui/dialog";
import { InlineError } from "@/shell/ui/inline-error";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

type Props = {
  status: AccountDeletionStatus | null;
  loadError: string | null;
  actionError: string | null;
  busy: boolean;
  onRequest: () => void;
  onCancel: () => void;
};

/** Deletion is asked for here, and can be taken back until its day. */
export function DeletionSection(props: Props) {
  const { colors } = useTheme();
  return (
    <Card style={{ borderColor: colors.magenta }}>
      <AccountSection title="Удаление аккаунта" accent>
        <Deletion {...props} />
      </AccountSection>
    </Card>
  );
}

function Deletion({ status, loadError, actionError, busy, onRequest, onCancel }: Props) {
  const { colors } = useTheme();
  if (status === null) {
    if (loadError !== null) return <InlineError message={loadError} />;
    return <ActivityIndicator accessibilityLabel="Загружаем" color={colors.magenta} />;
  }
  const error = actionError === null ? null : <InlineError message={actionError} />;
  if (isDeletionScheduled(status)) {
    return (
      <>
        <Text style={[styles.verdict, { color: colors.text0 }]}>{deletionSentence(status)}</Text>
        <Text style={[styles.text, { color: colors.text1 }]}>
          До этой даты можно отменить удаление — профиль и все данные останутся как есть.
        </Text>
        {error}
        <Button label="Отменить удаление" busy={busy} onPress={onCancel} />
      </>
    );
  }
  return (
    <>
      <Text style={[styles.text, { color: colors.text1 }]}>
        Профиль скроется от других участников. Через 14 дней после запроса аккаунт удаляется окончательно — до
        этого момента удаление можно отменить.
      </Text>
      {error}
      <Button
        label="Удалить аккаунт"
        palette={confirmButtonPalette(true, colors)}
        busy={busy}
        onPress={onRequest}
      />
    </>
  );
}

const styles = StyleSheet.create({
  verdict: { fontFamily: fonts.bodySemiBold, fontSize: 15, lineHeight: 22 },
  text: { fontFamily: fonts.body, fontSize: 14, lineHeight: 20 },
});
