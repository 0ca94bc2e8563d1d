import { useLocalSearchParams } from "expo-router";
import { StyleSheet, Text, View } from "react-native";

import { useWorkResource } from "../use-work-resource";
import type { WorkTask } from "../work-api";
import { WorkPage } from "./work-page";
import { WorkText } from "./work-text";

import { Card } from "@/shell/ui/card";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

export function WorkTaskPage() {
  const { id } = useLocalSearchParams<{ id: string }>();
  return <Task key={id} id={id} />;
}

function Task({ id }: { id: string }) {
  const { data: task, error, reload } = useWorkResource((work, signal) => work.task(id, signal));
  return (
    <WorkPage title={task?.key ?? "Задача"} error={error} loading={task === null} reload={reload}>
      {task ? <TaskDetails task={task} /> : null}
    </WorkPage>
  );
}

function TaskDetails({ task: { title, description, checklist, comments } }: { task: WorkTask }) {
  const { colors } = useTheme();
  return (
    <>
      <Text role="heading" aria-level={2} style={[styles.title, { color: colors.text0 }]}>
        {title}
      </Text>
      {description ? <WorkText>{description}</WorkText> : null}
      {checklist.length > 0 ? (
        <View style={styles.checklist}>
          {checklist.map((item) => (
            <WorkText key={item.id}>{`${item.done ? "✓" : "□"} ${item.text}`}</WorkText>
          ))}
        </View>
      ) : null}
      {comments.map((comment) => (
        <Card key={comment.id} style={styles.comment}>
          <WorkText quiet>{comment.author?.name ?? "Участник"}</WorkText>
          <WorkText>{comment.body}</WorkText>
        </Card>
      ))}
    </>
  );
}

const styles = StyleSheet.create({
  title: { fontFamily: fonts.bodyBold, fontSize: 20, lineHeight: 26 },
  checklist: { gap: 4 },
  comment: { gap: 4 },
});
