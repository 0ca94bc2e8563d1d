import { StyleSheet, View } from "react-native";

import { AccountSection } from "../../ui/account-section";
import type { NotificationSwitches } from "../use-notification-switches";

import { Card } from "@/shell/ui/card";
import { InlineError } from "@/shell/ui/inline-error";
import { SwitchRow } from "@/shell/ui/switch-row";
import { useTheme } from "@/shell/ui/use-theme";

/** What the member is told about. Absent until that is known. */
export function NotificationSwitchesSection({ switches, hint, error }: NotificationSwitches) {
  const { colors } = useTheme();
  if (switches === null && error === null) return null;
  return (
    <AccountSection title="О чём уведомлять" hint={hint}>
      {switches === null ? null : (
        <Card style={styles.card}>
          {switches.map(({ key, label, accessibilityLabel, note, on, disabled, onChange }, index) => (
            <View key={key} style={index > 0 && [styles.divided, { borderTopColor: colors.glassBorder }]}>
              <SwitchRow
                label={label}
                spokenLabel={accessibilityLabel}
                note={note}
                on={on}
                onChange={onChange}
                disabled={disabled}
                tone="cyan"
              />
            </View>
          ))}
        </Card>
      )}
      {error === null ? null : <InlineError message={error} />}
    </AccountSection>
  );
}

const styles = StyleSheet.create({
  card: { paddingVertical: 4 },
  divided: { borderTopWidth: StyleSheet.hairlineWidth },
});
