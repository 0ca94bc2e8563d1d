/*
 * Shows a warning card while canUseFullScreenIntent answers false, and nothing otherwise. The hook
 * asks when the screen gains focus and again when the app becomes active, so the card goes by
 * itself after the member has granted the permission and come back.
 */
import { useIsFocused } from "expo-router";
import { useEffect, useState } from "react";
import { StyleSheet, Text } from "react-native";

import { onAppPhaseChange } from "@/platform/app-state";
import { canUseFullScreenIntent, openFullScreenIntentSettings } from "@/platform/calls-native";
import { Button } from "@/shell/ui/button";
import { Card } from "@/shell/ui/card";
import { confirmTap } from "@/shell/ui/haptics";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

/** Whether calls show on the locked phone, asked again whenever the member may have changed it. */
function useLockScreenAllowed(): boolean {
  // Starts as allowed, so the card doesn't flash up before the first answer.
  const [allowed, setAllowed] = useState(true);
  const focused = useIsFocused();
  useEffect(() => {
    if (!focused) return;
    const ask = () => setAllowed(canUseFullScreenIntent());
    ask();
    // Coming back from the system settings need not change the focus within the app, so focus
    // alone would miss it. The returned function ends the subscription on blur or unmount.
    return onAppPhaseChange((phase) => {
      if (phase === "active") ask();
    });
  }, [focused]);
  return allowed;
}

/** Warns of a phone that keeps calls off its lock screen, and leads to where that is set. */
export function LockScreenCard() {
  const { colors } = useTheme();
  if (useLockScreenAllowed()) return null;
  return (
    <Card style={styles.card}>
      <Text style={[styles.title, { color: colors.text0 }]}>
        Входящие звонки не покажутся на заблокированном экране
      </Text>
      <Text style={[styles.text, { color: colors.text1 }]}>
        Android просит разрешить это отдельно. Без него звонок всё равно придёт — обычным уведомлением.
      </Text>
      <Button
        label="Разрешить в настройках"
        spokenLabel="Разрешить звонки на экране блокировки"
        onPress={() => {
          confirmTap();
          openFullScreenIntentSettings();
        }}
      />
    </Card>
  );
}

const styles = StyleSheet.create({
  card: { gap: 12 },
  title: { fontFamily: fonts.bodyBold, fontSize: 16, lineHeight: 22 },
  text: { fontFamily: fonts.body, fontSize: 14, lineHeight: 20 },
});
