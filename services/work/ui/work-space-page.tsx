import { router, useLocalSearchParams } from "expo-router";

import { useWorkResource } from "../use-work-resource";
import { WorkLink } from "./work-link";
import { WorkPage } from "./work-page";
import { WorkText } from "./work-text";

import { withPlural } from "@/shell/text/plural";

export function WorkSpacePage() {
  const { id } = useLocalSearchParams<{ id: string }>();
  return <Space key={id} id={id} />;
}

function Space({ id: spaceId }: { id: string }) {
  const { data: space, error, reload } = useWorkResource((work, signal) => work.space(spaceId, signal));
  return (
    <WorkPage title={space?.name ?? "Рабочая среда"} error={error} loading={space === null} reload={reload}>
      {space?.boards.length === 0 ? <WorkText>В этой среде пока нет досок.</WorkText> : null}
      {space?.boards.map(({ id, name, taskCount }) => (
        <WorkLink
          key={id}
          title={name}
          detail={withPlural(taskCount, "задача", "задачи", "задач")}
          onPress={() => router.push({ pathname: "/work/boards/[id]", params: { id } })}
        />
      ))}
    </WorkPage>
  );
}
