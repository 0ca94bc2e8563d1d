import { Stack, useRouter } from "expo-router";
import { useState } from "react";

import { SegmentedControl } from "@/shell/ui/segmented-control";
import { CONNECTION_TABS, type ConnectionTab } from "@/union/lists/connection-lists";
import { ConnectionRow } from "@/union/lists/ui/connection-row";
import { UnionListPage } from "@/union/lists/ui/union-list-page";
import { useConnections } from "@/union/lists/use-connections";
import { UnionEmpty } from "@/union/ui/union-states";

export default function UnionConnectionsScreen() {
  const router = useRouter();
  const [tab, setTab] = useState<ConnectionTab>("incoming");
  const { list, lists, incomingPending, runningOf, respond, write } = useConnections();
  return (
    <>
      <Stack.Screen options={{ headerShown: true, title: "Связи" }} />
      <UnionListPage
        section="connections"
        tab={tab}
        incomingPending={incomingPending}
        list={list}
        items={lists && lists[tab]}
        keyOf={({ id }) => id}
        renderItem={(request) => (
          <ConnectionRow
            request={request}
            busy={runningOf(request)}
            locked={list.locked}
            onOpen={() => router.navigate({ pathname: "/union/users/[id]", params: { id: request.user.id } })}
            onRespond={(answer) => respond(request, answer)}
            onWrite={() => write(request)}
          />
        )}
        loadingLabel="Загружаем связи"
        empty={<UnionEmpty text={CONNECTION_TABS.find(({ key }) => key === tab)?.empty ?? ""} />}
      >
        {lists ? (
          <SegmentedControl label="Заявки" segments={CONNECTION_TABS} selected={tab} onSelect={setTab} />
        ) : null}
      </UnionListPage>
    </>
  );
}
