import { StyleSheet, View } from "react-native";

import { InlineError } from "./inline-error";
import { RetryButton } from "./retry-button";

import { useConnectivity } from "@/shell/connectivity/use-connectivity";

export type LoadErrorProps = {
  message: string;
  retrying: boolean;
  /** Null where another try would change nothing. */
  onRetry: (() => void) | null;
};

/** Says in place that a load failed, and offers to repeat it. */
export function LoadError({ message, retrying, onRetry }: LoadErrorProps) {
  return (
    <View style={styles.frame}>
      <InlineError message={message} />
      {onRetry && <RetryButton busy={retrying} onPress={onRetry} />}
    </View>
  );
}

/** Above what an earlier load brought. Without a connection the banner over the whole app says enough. */
export function ReloadError(error: LoadErrorProps) {
  return useConnectivity() === "offline" ? null : <LoadError {...error} />;
}

const styles = StyleSheet.create({ frame: { gap: 12 } });
