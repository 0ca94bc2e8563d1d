import { StyleSheet, View } from "react-native";

import { openPermissionSettings } from "@/shell/permission-settings";
import { Button } from "@/shell/ui/button";
import { PrimaryButton } from "@/shell/ui/primary-button";

/** What is left to do when a call is over. */
export function EndedActions({ error, onClose }: { error: string | null; onClose: () => void }) {
  return (
    <View style={styles.actions}>
      {/* A browser has no settings that a page could open, and its texts speak of none. */}
      {error?.includes("настройках") ? (
        <PrimaryButton
          label="Открыть настройки"
          spokenLabel="Открыть настройки приложения"
          onPress={() => void openPermissionSettings("к микрофону и камере")}
        />
      ) : null}
      <Button label="Закрыть" fontSize={15} onPress={onClose} style={styles.close} />
    </View>
  );
}

const styles = StyleSheet.create({
  actions: { width: "100%", maxWidth: 320, gap: 12 },
  close: { minHeight: 48 },
});
