import { StyleSheet, View } from "react-native";

import { InlineError } from "./inline-error";

/** Stands above a list, not in it: what was pressed may be far below the list's own top. */
export function ActionFailure({ message }: { message: string | null }) {
  return message === null ? null : (
    <View style={styles.frame}>
      <InlineError message={message} />
    </View>
  );
}

const styles = StyleSheet.create({ frame: { paddingHorizontal: 16, paddingVertical: 8 } });
