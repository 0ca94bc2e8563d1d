import { StyleSheet, Text } from "react-native";

import { Card } from "@/shell/ui/card";
import { FieldNote } from "@/shell/ui/form-field";
import { SwitchRow } from "@/shell/ui/switch-row";
import { fonts, hitTarget } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

type Props = { report: string; attached: boolean; onChange: (attached: boolean) => void; disabled: boolean };

/** Shows the member word for word what goes with their text. */
export function DeviceReportCard({ report, attached, onChange, disabled }: Props) {
  const { colors } = useTheme();
  return (
    <Card style={styles.card}>
      <SwitchRow
        label="Приложить сведения о приложении"
        on={attached}
        onChange={onChange}
        disabled={disabled}
        style={styles.switch}
      />
      <FieldNote>
        {attached
          ? "Допишется в конец текста ровно так — поддержке не придётся переспрашивать:"
          : "Не отправится. Если поддержка спросит версию — метка сборки есть внизу экрана «Аккаунт»."}
      </FieldNote>
      {attached ? (
        <Text selectable style={[styles.report, { color: colors.text0 }]}>
          {report}
        </Text>
      ) : null}
    </Card>
  );
}

const styles = StyleSheet.create({
  card: { gap: 8, paddingTop: 8 },
  switch: { minHeight: hitTarget, paddingVertical: 4 },
  report: { fontFamily: fonts.mono, fontSize: 12, lineHeight: 18 },
});
