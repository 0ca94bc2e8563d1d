import { StyleSheet, Text, View } from "react-native";

import { providerLabel, providerOffer, type ProviderRow } from "../identities";
import { telegramLaunch } from "../telegram-launch";

import { buildPlatform } from "@/platform/build-config";
import { Button } from "@/shell/ui/button";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";
import { appVariant } from "@/shell/variant/app-variant";

type Props = {
  row: ProviderRow;
  /** It is being linked or removed. */
  busy: boolean;
  onLink: () => void;
  onUnlink: () => void;
};

/** One way to sign in: whether the account has it, and what can be done about that here. */
export function ProviderRowView({ row, busy, onLink, onUnlink }: Props) {
  const { colors } = useTheme();
  const label = providerLabel(row.provider);
  const offer = providerOffer(row, {
    inBrowser: buildPlatform === "web",
    inTelegram: telegramLaunch !== null,
    telegramBotHandle: appVariant().telegramBotHandle,
  });
  const [verb, act] = offer.action === "unlink" ? ["Отвязать", onUnlink] : ["Привязать", onLink];
  return (
    <View style={styles.row}>
      <View style={styles.texts}>
        <Text style={[styles.label, { color: colors.text0 }]}>{label}</Text>
        <Text style={[styles.state, { color: row.linked ? colors.cyan : colors.text1 }]}>
          {row.linked ? "Привязан" : "Не привязан"}
        </Text>
        {offer.action === null ? (
          <Text style={[styles.note, { color: colors.text2 }]}>{offer.note}</Text>
        ) : null}
      </View>
      {offer.action === null ? null : (
        <Button label={verb} spokenLabel={`${verb} ${label}`} busy={busy} onPress={act} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", alignItems: "center", gap: 12, minHeight: 72, paddingVertical: 12 },
  texts: { flex: 1, gap: 2 },
  label: { fontFamily: fonts.bodySemiBold, fontSize: 15, lineHeight: 20 },
  state: { fontFamily: fonts.bodyMedium, fontSize: 13, lineHeight: 18 },
  note: { fontFamily: fonts.body, fontSize: 13, lineHeight: 18 },
});
