import { useRouter } from "expo-router";
import { StyleSheet, View } from "react-native";

import type { UnionCandidate } from "../../records";
import type { Candidate } from "../use-candidate";

import { ConfirmDialog } from "@/shell/ui/confirm-dialog";
import { TextLink } from "@/shell/ui/text-link";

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
      <TextLink label="Заблокировать" onPress={candidate.askToBlock} />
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

const styles = StyleSheet.create({
  row: { flexDirection: "row", flexWrap: "wrap", justifyContent: "center", gap: 8 },
});
