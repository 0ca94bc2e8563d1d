import type { PropsWithChildren } from "react";
import { StyleSheet, View } from "react-native";

import { LoadError, type LoadErrorProps } from "./load-error";

/** In the middle of a screen that has nothing else to show. */
export function LoadFailure({ children, ...error }: PropsWithChildren<LoadErrorProps>) {
  return (
    <View style={styles.frame}>
      <View style={styles.error}>
        <LoadError {...error} />
      </View>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { flex: 1, alignItems: "center", justifyContent: "center", gap: 12, padding: 16 },
  error: { width: "100%", maxWidth: 400 },
});
