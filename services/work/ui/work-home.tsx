import { router } from "expo-router";

import { useWorkResource } from "../use-work-resource";
import { WorkLink } from "./work-link";
import { WorkPage } from "./work-page";
import { WorkText } from "./work-text";

import { withPlural } from "@/shell/text/plural";

/** The member's work spaces, as browsers show them. */
export function WorkHome() {
  const { data: spaces, error, reload } = useWorkResource((work, signal) => work.spaces(signal));
  return (
    <WorkPage title="Работа" error={error} loading={spaces === null} reload={reload}>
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
    </WorkPage>
  );
}
