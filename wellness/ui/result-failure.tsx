/*
 * Turns a scan failure into a message with the actions that suit it. The failure's own fields
 * decide what appears: retryable controls the retry, the not-found kind adds a hint, and a
 * separate rule decides on the support link.
 */
import { StyleSheet, Text, View } from "react-native";

import { isWorthSupport, type ScanFailure } from "../scan-errors";
import { MISSING_PRODUCT_COPY } from "../verdict-wording";

import { SupportLink } from "@/services/support/ui/support-link";
import { LoadError } from "@/shell/ui/load-error";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

type Props = { failure: ScanFailure; retrying: boolean; onRetry: () => void };

/** Why there is no verdict, with the ways on that fit. */
export function ResultFailure({ failure, retrying, onRetry }: Props) {
  const { colors } = useTheme();
  const { kind, message, retryable } = failure;
  // A failure that can't be retried passes null in place of the handler. The hint and the support
  // link are independent checks, so both may appear.
  return (
    <View style={styles.stack}>
      <LoadError message={message} retrying={retrying} onRetry={retryable ? onRetry : null} />
      {kind === "not-found" ? (
        <Text style={[styles.note, { color: colors.text1 }]}>{MISSING_PRODUCT_COPY.hint}</Text>
      ) : null}
      {isWorthSupport(failure) ? <SupportLink from="wellness" /> : null}
    </View>
  );
}

const styles = StyleSheet.create({
  stack: { gap: 12 },
  note: { fontFamily: fonts.body, fontSize: 14, lineHeight: 20 },
});
