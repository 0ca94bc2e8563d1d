import { Stack, useRouter } from "expo-router";
import { useState } from "react";

import { SegmentedControl } from "@/shell/ui/segmented-control";
import { HiddenRow } from "@/union/lists/ui/hidden-row";
import { ListLead } from "@/union/lists/ui/list-lead";
import { UnionListPage } from "@/union/lists/ui/union-list-page";
import { useHidden, type HiddenPerson, type HiddenTab } from "@/union/lists/use-hidden";
import { UnionEmpty } from "@/union/ui/union-states";

const EMPTY: Readonly<Record<HiddenTab, string>> = {
  archive:
    "Архив пуст. Сюда попадают анкеты, убранные кнопкой «В архив» в колоде, — в выдаче они больше не появятся, пока вы их не вернёте.",
  blocked: "Заблокированных нет. Блокировка действует на всём портале, а не только в Знакомствах.",
};

export default function UnionHiddenScreen() {
  const router = useRouter();
  const [tab, setTab] = useState<HiddenTab>("archive");
  const { list, incomingPending, bringBack, unblock } = useHidden();
  const countOf = (key: HiddenTab) => list.data?.[key].length ?? 0;

  const renderRow = ({ id, name, profile }: HiddenPerson) => {
    const state = { busy: list.running === id, locked: list.locked };
    return profile ? (
      <HiddenRow
        {...state}
        id={id}
        name={name}
        profile={profile}
        button="Вернуть"
        spokenButton={`Вернуть ${name} в выдачу`}
        onPress={() => bringBack(id)}
        onOpen={() => router.navigate({ pathname: "/union/users/[id]", params: { id } })}
      />
    ) : (
      <HiddenRow
        {...state}
        id={id}
        name={name}
        button="Разблокировать"
        spokenButton={`Разблокировать ${name}`}
        onPress={() => unblock(id)}
      />
    );
  };
  return (
    <>
      <Stack.Screen options={{ headerShown: true, title: "Скрытые" }} />
      <UnionListPage
        section="hidden"
        tab={tab}
        incomingPending={incomingPending}
        list={list}
        items={list.data && list.data[tab]}
        keyOf={({ id }) => id}
        renderItem={renderRow}
        loadingLabel="Загружаем скрытых"
        empty={<UnionEmpty text={EMPTY[tab]} />}
      >
        <ListLead>Кого вы убрали из выдачи сами. Архив можно вернуть в любой момент.</ListLead>
        <SegmentedControl
          label="Скрытые участники"
          segments={[
            { key: "archive", label: `Архив ·\u00a0${countOf("archive")}` },
            { key: "blocked", label: `Заблокированные ·\u00a0${countOf("blocked")}` },
          ]}
          selected={tab}
          onSelect={setTab}
        />
      </UnionListPage>
    </>
  );
}
