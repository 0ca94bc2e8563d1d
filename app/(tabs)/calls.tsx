import { useRouter } from "expo-router";
import { FlatList, StyleSheet, Text, View } from "react-native";

import type { PastCall } from "@/calls/call-records";
import { CallHistoryRow } from "@/calls/ui/call-history-row";
import { LockScreenCard } from "@/calls/ui/lock-screen-card";
import { useCallHistory } from "@/calls/use-call-history";
import { useSession } from "@/shell/session/session-context";
import { Card } from "@/shell/ui/card";
import { LoadError } from "@/shell/ui/load-error";
import { Screen } from "@/shell/ui/screen";
import { ChatListSkeleton } from "@/shell/ui/skeletons";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";
import { WebPortalButton } from "@/shell/ui/web-portal-button";

export default function CallsScreen() {
  const router = useRouter();
  const { calls, error, loading, reload } = useCallHistory();
  return (
    <Screen
      title="Звонки"
      subtitle="История звонков в личных беседах."
      headerAction={<WebPortalButton variant="emblem" />}
      onTitleLongPress={() => router.push("/calls-probe")}
    >
      <LockScreenCard />
      {error === null ? null : <LoadError message={error} retrying={loading} onRetry={reload} />}
      {calls === null && error === null ? <ChatListSkeleton inset={false} label="Загружаем звонки" /> : null}
      {calls ? <History calls={calls} /> : null}
    </Screen>
  );
}

function History({ calls }: { calls: readonly PastCall[] }) {
  const { colors } = useTheme();
  const selfId = useSession().user?.id ?? "";
  if (calls.length === 0) {
    return (
      <Card style={styles.empty}>
        <Text style={[styles.title, { color: colors.text0 }]}>Звонков пока не было</Text>
        <Text style={[styles.text, { color: colors.text1 }]}>
          Звонок начинается из личной переписки — откройте беседу и нажмите на трубку в шапке.
        </Text>
      </Card>
    );
  }
  return (
    <FlatList
      data={calls}
      keyExtractor={({ id }) => id}
      renderItem={({ item: call, index }) => (
        <View style={index > 0 && [styles.line, { borderTopColor: colors.glassBorder }]}>
          <CallHistoryRow call={call} selfId={selfId} />
        </View>
      )}
    />
  );
}

const styles = StyleSheet.create({
  empty: { gap: 8 },
  title: { fontFamily: fonts.bodyBold, fontSize: 16, lineHeight: 22 },
  text: { fontFamily: fonts.body, fontSize: 14, lineHeight: 20 },
  line: { borderTopWidth: StyleSheet.hairlineWidth },
});
