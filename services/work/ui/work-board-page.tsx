import { router, useLocalSearchParams } from "expo-router";
import { StyleSheet, Text, View } from "react-native";

import { useWorkResource } from "../use-work-resource";
import type { WorkColumn } from "../work-api";
import { WorkLink } from "./work-link";
import { WorkPage } from "./work-page";
import { WorkText } from "./work-text";

import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

export function WorkBoardPage() {
  const { id } = useLocalSearchParams<{ id: string }>();
  return <Board key={id} id={id} />;
}

function Board({ id }: { id: string }) {
  const { data: board, error, reload } = useWorkResource((work, signal) => work.board(id, signal));
  return (
    <WorkPage title={board?.name ?? "Доска"} error={error} loading={board === null} reload={reload}>
      {board?.columns.length === 0 ? <WorkText>На этой доске пока ничего нет.</WorkText> : null}
      {board?.columns.map((column) => (
        <Column key={column.id} column={column} />
      ))}
    </WorkPage>
  );
}

function Column({ column: { name, tasks } }: { column: WorkColumn }) {
  const { colors } = useTheme();
  return (
    <View style={styles.column}>
      <Text role="heading" aria-level={2} style={[styles.name, { color: colors.text0 }]}>
        {`${name} · ${tasks.length}`}
      </Text>
      {tasks.map(({ id, key, title }) => (
        <WorkLink
          key={id}
          title={title}
          detail={key}
          onPress={() => router.push({ pathname: "/work/tasks/[id]", params: { id } })}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: 8, marginTop: 8 },
  name: { fontFamily: fonts.bodyBold, fontSize: 18, lineHeight: 24 },
});
