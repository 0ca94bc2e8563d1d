import { useRouter } from "expo-router";
import { StyleSheet, Text, View } from "react-native";

import { ConfirmDialog } from "@/shell/ui/confirm-dialog";
import { fonts, hitTarget, radius } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";
import { useTheme } from "@/shell/ui/use-theme";
import type { UnionCandidate } from "@/union/records";
import type { Candidate } from "@/union/use-candidate";

type Props = { candidate: Candidate; user: UnionCandidate };

/** The ways out for whoever is bothered by this member. */
export function CandidateSafety({ candidate, user: { id, name } }: Props) {
  const router = useRouter();
  return (
    <View style={styles.row}>
      <TextLink
        role="link"
        label="Пожаловаться"
        onPress={() => router.navigate({ pathname: "/union/report/[id]", params: { id, name } })}
      />
      <TextLink role="button" label="Заблокировать" onPress={candidate.askToBlock} />
      <ConfirmDialog
        visible={candidate.asking}
        title={`Заблокировать ${name}?`}
        message="Вы больше не увидите друг друга в Знакомствах, а заявки и лайки между вами пропадут. Снять блокировку можно в разделе «Скрытые»."
        confirmLabel="Заблокировать"
        destructive
        busy={candidate.blocking}
        onConfirm={candidate.block}
        onCancel={candidate.stopAsking}
      />
    </View>
  );
}

function TextLink({ role, label, onPress }: { role: "link" | "button"; label: string; onPress: () => void }) {
  const { colors } = useTheme();
  return (
    <Touchable role={role} aria-label={label} onPress={onPress} style={styles.link}>
      <Text style={[styles.label, { color: colors.text1 }]}>{label}</Text>
    </Touchable>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: "row", flexWrap: "wrap", justifyContent: "center", gap: 8 },
  link: {
    minHeight: hitTarget,
    justifyContent: "center",
    paddingHorizontal: 16,
    borderRadius: radius.sm,
    overflow: "hidden",
  },
  label: {
    fontFamily: fonts.bodySemiBold,
    fontSize: 14,
    lineHeight: 20,
    textDecorationLine: "underline",
  },
});
