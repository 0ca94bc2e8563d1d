/*
 * Shows a row that starts a check for a new version and, beneath it, what the check came to. The
 * state comes from a single `useSelfUpdate` controller that is handed down as a prop, so the row,
 * the outcome and the download part go by the same check. A press runs `checkForUpdate`, the
 * changed `checkState` renders the section again, and `describeOutcome` picks what belongs to it.
 */
import { type ReactNode, useRef } from "react";
import { StyleSheet, Text, View } from "react-native";

import { checkFailureText, type CheckFailureReason } from "../update-decision";
import { type SelfUpdateController, useSelfUpdate } from "../use-self-update";
import { AvailableUpdate } from "./available-update";

import { InlineError } from "@/shell/ui/inline-error";
import { LinkRow } from "@/shell/ui/link-row";
import { RetryButton } from "@/shell/ui/retry-button";
import { usePage } from "@/shell/ui/scrolling-page";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

/** For builds from the site, which no store renews: looks for a new version, fetches it and opens the installer. */
export function SelfUpdateSection() {
  // Holds the whole section, so that scrolling to it shows the row together with the outcome.
  const section = useRef<View>(null);
  const page = usePage();
  // Once the outcome is laid out: at the end of the page there may be no room to scroll before.
  const update = useSelfUpdate(() => requestAnimationFrame(() => page.bringToTop(section.current)));
  return (
    <View ref={section}>
      <LinkRow
        label="Проверить обновление"
        busy={update.checkState.kind === "checking"}
        onPress={update.checkForUpdate}
      />
      <SelfUpdateBody update={update} />
    </View>
  );
}

function SelfUpdateBody({ update }: { update: SelfUpdateController }) {
  // Called as a function, not rendered as a component, so that its null can be seen here: an empty
  // wrapper would still leave 12 points of padding under the row.
  const outcome = describeOutcome(update);
  return outcome === null ? null : <View style={styles.outcome}>{outcome}</View>;
}

function describeOutcome(update: SelfUpdateController): ReactNode {
  const { checkState, downloadState, checkForUpdate } = update;
  if (checkState.kind === "check-error") {
    return <CheckFailure reason={checkState.reason} onRetry={checkForUpdate} />;
  }
  // Before a check has finished there is no decision to read; while one runs, the row's `busy`
  // tells of it.
  if (checkState.kind !== "checked") return null;
  const { decision } = checkState;
  switch (decision.kind) {
    case "hidden":
      return null;
    case "up-to-date":
      return <Note text="Установлена последняя версия." />;
    case "dismissed":
      return (
        <>
          <Note text={`Обновление ${decision.manifest.versionName} отложено. Можно проверить ещё раз.`} />
          <RetryButton label="Проверить ещё раз" onPress={checkForUpdate} />
        </>
      );
    case "available":
      return <AvailableUpdate manifest={decision.manifest} update={update} downloadState={downloadState} />;
  }
}

function CheckFailure({ reason, onRetry }: { reason: CheckFailureReason; onRetry: () => void }) {
  // The button depends on the reason: "network" gets one, "not-configured" doesn't, since the same
  // build would fail the same way again.
  const { message, retryable } = checkFailureText(reason);
  return (
    <>
      <InlineError message={message} />
      {retryable ? <RetryButton onPress={onRetry} /> : null}
    </>
  );
}

/**
 * The polite live region lets Android's screen reader read out a new text without cutting off what
 * it is saying.
 */
function Note({ text }: { text: string }) {
  const { colors } = useTheme();
  return (
    <Text accessibilityLiveRegion="polite" style={[styles.note, { color: colors.text1 }]}>
      {text}
    </Text>
  );
}

const styles = StyleSheet.create({
  outcome: { gap: 12, paddingTop: 12 },
  note: { paddingHorizontal: 17, fontFamily: fonts.body, fontSize: 14, lineHeight: 20 },
});
