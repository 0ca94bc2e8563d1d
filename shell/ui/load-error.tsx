import { StyleSheet, View } from "react-native";

import { InlineError } from "./inline-error";
import { RetryButton } from "./retry-button";

type Props = { message: string; retrying: boolean; onRetry: () => void };

/** Says in place that a load failed, and repeats it. */
export function LoadError({ message, retrying, onRetry }: Props) {
  return (
    <View style={styles.frame}>
      <InlineError message={message} />
      <RetryButton busy={retrying} onPress={onRetry} />
    </View>
  );
}

const styles = StyleSheet.create({ frame: { gap: 12 } });
