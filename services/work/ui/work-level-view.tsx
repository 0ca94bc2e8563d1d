import { StyleSheet, Text, View } from "react-native";

import type { WorkColumn, WorkTask } from "../work-api";
import type { WorkLevel } from "../work-level";
import { WorkText } from "./work-text";

import { fonts, hitTarget, radius } from "@/shell/ui/theme";
import { Touchable } from "@/shell/ui/touchable";
import { useTheme } from "@/shell/ui/use-theme";

type OnOpen = (kind: "space" | "board" | "task", id: string) => void;

export function WorkLevelView({ level, onOpen }: { level: WorkLevel; onOpen: OnOpen }) {
  switch (level.kind) {
    case "spaces":
      return level.value.length === 0 ? (
        <WorkText>Нет доступных рабочих сред.</WorkText>
      ) : (
        <Links links={level.value} onPress={(id) => onOpen("space", id)} />
      );
    case "space": {
      const { description, boards } = level.value;
      return (
        <>
          {description ? <WorkText quiet>{description}</WorkText> : null}
          {boards.length === 0 ? (
            <WorkText>В этой среде пока нет досок.</WorkText>
          ) : (
            <Links links={boards} onPress={(id) => onOpen("board", id)} />
          )}
        </>
      );
    }
    case "board": {
      const { role, columns } = level.value;
      return (
        <>
          {role ? <WorkText quiet>{`Роль: ${role}`}</WorkText> : null}
          {columns.length === 0 ? <WorkText>На этой доске пока ничего нет.</WorkText> : null}
          {columns.map((column) => (
            <Column key={column.id} column={column} onPress={(id) => onOpen("task", id)} />
          ))}
        </>
      );
    }
    case "task":
      return <Task task={level.value} />;
  }
}

function Column({ column: { name, tasks }, onPress }: { column: WorkColumn; onPress: (id: string) => void }) {
  return (
    <View style={styles.column}>
      <Heading>{name}</Heading>
      {tasks.length === 0 ? (
        <WorkText quiet>Нет карточек.</WorkText>
      ) : (
        <Links
          links={tasks.map(({ id, key, title }) => ({ id, name: `${key}: ${title}` }))}
          onPress={onPress}
        />
      )}
    </View>
  );
}

function Task({ task: { title, description, checklist, comments } }: { task: WorkTask }) {
  return (
    <>
      <Heading>{title}</Heading>
      {description ? <WorkText>{description}</WorkText> : null}
      {checklist.length > 0 ? (
        <View style={styles.lines}>
          {checklist.map(({ id, done, text }) => (
            <WorkText key={id}>{`${done ? "✓" : "○"} ${text}`}</WorkText>
          ))}
        </View>
      ) : null}
      {comments.map(({ id, author, body }) => (
        <View key={id}>
          <WorkText quiet>{author?.name ?? ""}</WorkText>
          <WorkText>{body}</WorkText>
        </View>
      ))}
    </>
  );
}

type LinksProps = { links: { id: string; name: string }[]; onPress: (id: string) => void };

function Links({ links, onPress }: LinksProps) {
  const { colors } = useTheme();
  return (
    <View style={styles.links}>
      {links.map(({ id, name }) => (
        <Touchable
          key={id}
          aria-label={name}
          onPress={() => onPress(id)}
          style={[styles.link, { backgroundColor: colors.glass, borderColor: colors.glassBorder }]}
        >
          <Text style={[styles.linkText, { color: colors.text0 }]}>{name}</Text>
        </Touchable>
      ))}
    </View>
  );
}

function Heading({ children }: { children: string }) {
  const { colors } = useTheme();
  return (
    <Text role="heading" aria-level={2} style={[styles.heading, { color: colors.text0 }]}>
      {children}
    </Text>
  );
}

const styles = StyleSheet.create({
  column: { gap: 8, marginTop: 8 },
  lines: { gap: 8 },
  links: { gap: 8 },
  link: {
    justifyContent: "center",
    minHeight: hitTarget + 4,
    paddingHorizontal: 16,
    paddingVertical: 12,
    borderWidth: 1,
    borderRadius: radius.sm,
    overflow: "hidden",
  },
  linkText: { fontFamily: fonts.bodySemiBold, fontSize: 15, lineHeight: 22 },
  heading: { fontFamily: fonts.bodySemiBold, fontSize: 18, lineHeight: 26 },
});
