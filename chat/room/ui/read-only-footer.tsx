import { useState } from "react";
import { StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { officialNotifyLabel, readonlyNotice } from "../../chat-formatting";
import { WarningText } from "../../composer/ui/warning-text";
import type { ChatConversation } from "../../records";

import { ButtonLabel } from "@/shell/ui/button-label";
import { CentredText } from "@/shell/ui/centred-text";
import { confirmTap } from "@/shell/ui/haptics";
import { fonts, hitTarget } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";
import { useTheme } from "@/shell/ui/use-theme";

type Props = { conversation: ChatConversation; setMuted: (muted: boolean) => Promise<void> };

/** Says why writing is closed. */
export function ReadOnlyFooter({ conversation, setMuted }: Props) {
  const { colors } = useTheme();
  const { bottom } = useSafeAreaInsets();
  return (
    <View style={[styles.footer, { borderTopColor: colors.glassBorder, paddingBottom: bottom + 12 }]}>
      <CentredText style={[styles.notice, { color: colors.text1 }]}>
        {readonlyNotice(conversation)}
      </CentredText>
      {conversation.official ? <NotificationSwitch muted={conversation.muted} setMuted={setMuted} /> : null}
    </View>
  );
}

function NotificationSwitch({ muted, setMuted }: { muted: boolean; setMuted: Props["setMuted"] }) {
  const { colors } = useTheme();
  const [busy, setBusy] = useState(false);
  const [failed, setFailed] = useState(false);
  const label = officialNotifyLabel(muted);

  async function toggle(): Promise<void> {
    confirmTap();
    setBusy(true);
    setFailed(false);
    try {
      await setMuted(!muted);
    } catch {
      setFailed(true);
    }
    setBusy(false);
  }

  return (
    <>
      <Touchable
        role="switch"
        aria-label={label}
        aria-checked={!muted}
        aria-busy={busy}
        disabled={busy}
        onPress={() => void toggle()}
        rippleColor={muted ? colors.onMint : colors.glassBorder}
        style={[
          styles.switch,
          muted
            ? { backgroundColor: colors.mint, borderColor: colors.mint }
            : { borderColor: colors.glassBorder },
        ]}
      >
        <ButtonLabel label={label} busy={busy} color={muted ? colors.onMint : colors.text0} />
      </Touchable>
      {failed ? <WarningText style={styles.error}>Не получилось, попробуйте ещё раз</WarningText> : null}
    </>
  );
}

const styles = StyleSheet.create({
  footer: {
    alignItems: "center",
    gap: 10,
    paddingHorizontal: 20,
    paddingTop: 12,
    borderTopWidth: StyleSheet.hairlineWidth,
  },
  notice: { maxWidth: 360, fontFamily: fonts.body, fontSize: 14, lineHeight: 20 },
  switch: {
    minHeight: hitTarget,
    paddingHorizontal: 20,
    paddingVertical: 10,
    alignItems: "center",
    justifyContent: "center",
    borderWidth: 1,
    borderRadius: hitTarget / 2,
    overflow: "hidden",
  },
  error: { textAlign: "center" },
});
