import { router } from "expo-router";

import { WorkLink } from "./work-link";
import { WorkScreen } from "./work-screen";
import { WorkText } from "./work-text";

import { useWorkResource } from "@/services/use-work-resource";
import { withPlural } from "@/shell/text/plural";

/** The member's work spaces, as browsers show them. */
export function WorkHome() {
  const { data: spaces, error, reload } = useWorkResource((work, signal) => work.spaces(signal));
  return (
    <WorkScreen title="Работа" error={error} loading={spaces === null} reload={reload}>
      <WorkText quiet>Ваши рабочие среды</WorkText>
      {spaces?.length === 0 ? <WorkText>Пока нет доступных рабочих сред.</WorkText> : null}
      {spaces?.map(({ id, name, boardCount, openTaskCount }) => (
        <WorkLink
          key={id}
          title={name}
          detail={[
            withPlural(boardCount, "доска", "доски", "досок"),
            withPlural(openTaskCount, "открытая задача", "открытые задачи", "открытых задач"),
          ].join(" · ")}
          onPress={() => router.push({ pathname: "/work/spaces/[id]", params: { id } })}
        />
      ))}
    </WorkScreen>
  );
}
