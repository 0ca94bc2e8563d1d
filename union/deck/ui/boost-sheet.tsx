/*
 * Explains the boost in a bottom sheet and offers the button that starts it. `BoostSheet` deals
 * with visibility and closing, while `Content` picks the text, the error and the button from the
 * boost's state. The overlay and a sheet that is pulled away share one `onClose`.
 */
import { StyleSheet, Text, View } from "react-native";

import { BoltIcon } from "../../ui/icons";
import { UnionButton } from "../../ui/union-button";
import { boostDescription } from "../boost";
import type { Boost } from "../use-boost";

import { Sheet, sheetFrame } from "@/shell/ui/bottom-sheet";
import { CentredText } from "@/shell/ui/centred-text";
import { InlineError } from "@/shell/ui/inline-error";
import { Overlay } from "@/shell/ui/overlay";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";
import { useLateFailure } from "@/shell/use-late-failure";

/**
 * Everything the hook returns, plus the way to close; `BoostSheet` adds only `visible`.
 */
type ContentProps = Boost & { onClose: () => void };

/** Tells what the boost is and switches it on. */
export function BoostSheet({ visible, ...content }: ContentProps & { visible: boolean }) {
  // Read from `content` rather than split off in the parameters, because `Content` needs it as
  // well for its buttons.
  const { onClose } = content;
  return (
    <Overlay visible={visible} label="Внимание" onClose={onClose} closeLabel="Закрыть" style={sheetFrame}>
      <Sheet onPulledAway={onClose}>
        <Content {...content} />
      </Sheet>
    </Overlay>
  );
}

/**
 * The description follows the status: null names the usual 40 minutes, an inactive one its own
 * duration, an active one the time left.
 */
function Content({ status, busy, error, activate, onClose }: ContentProps) {
  const { colors } = useTheme();
  // Goes to `activate` as the second argument, after `onClose`. The press hands both over without
  // calling them, so it does not close the sheet by itself.
  const tellLate = useLateFailure("«Внимание» не включено");
  // An active boost leaves only a button that closes the sheet; a null or inactive status offers
  // to start it. The error does not depend on the status and stands above whichever button is
  // shown.
  return (
    <View style={styles.content}>
      <View style={[styles.badge, { backgroundColor: colors.bg2 }]}>
        <BoltIcon size={28} color={colors.warning} />
      </View>
      <Text role="heading" style={[styles.title, { color: colors.text0 }]}>
        Внимание
      </Text>
      <CentredText style={[styles.text, { color: colors.text1 }]}>{boostDescription(status)}</CentredText>
      <View style={styles.actions}>
        {error === null ? null : <InlineError message={error} />}
        {status?.active ? (
          <UnionButton kind="secondary" label="Понятно" onPress={onClose} />
        ) : (
          <UnionButton label="Включить «Внимание»" busy={busy} onPress={() => activate(onClose, tellLate)} />
        )}
      </View>
    </View>
  );
}

/**
 * `actions` stretches against the centring of `content`, which gives the buttons and the error the
 * full width. The badge is a circle because 28 is half of its 56.
 */
const styles = StyleSheet.create({
  content: { alignItems: "center", gap: 12, paddingHorizontal: 24, paddingTop: 8, paddingBottom: 12 },
  badge: { width: 56, height: 56, alignItems: "center", justifyContent: "center", borderRadius: 28 },
  title: { fontFamily: fonts.displayBold, fontSize: 20, lineHeight: 28 },
  text: { fontFamily: fonts.body, fontSize: 15, lineHeight: 22 },
  actions: { alignSelf: "stretch", gap: 12, marginTop: 8 },
});
