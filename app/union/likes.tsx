import { Stack, useRouter } from "expo-router";

import { LikeCard } from "@/union/lists/ui/like-card";
import { ListLead } from "@/union/lists/ui/list-lead";
import { UnionListPage } from "@/union/lists/ui/union-list-page";
import { useLikes } from "@/union/lists/use-likes";
import { UnionButton } from "@/union/ui/union-button";
import { UnionEmpty } from "@/union/ui/union-states";

export default function UnionLikesScreen() {
  const router = useRouter();
  const { list, likes, starred, respond, star } = useLikes();
  return (
    <>
      <Stack.Screen options={{ headerShown: true, title: "Лайки" }} />
      <UnionListPage
        section="likes"
        incomingPending={likes?.length ?? 0}
        list={list}
        items={likes}
        keyOf={({ id }) => id}
        renderItem={(like) => (
          <LikeCard
            like={like}
            favorite={starred.has(like.user.id)}
            busy={list.running === like.id}
            disabled={list.locked}
            onOpen={() => router.navigate({ pathname: "/union/users/[id]", params: { id: like.user.id } })}
            onStar={() => star(like)}
            onRespond={(answer) => respond(like, answer)}
          />
        )}
        loadingLabel="Загружаем лайки"
        empty={
          <UnionEmpty text="Пока никто не проявил интерес. Заполните анкету подробнее и посмотрите новые анкеты — так вас увидит больше людей.">
            <UnionButton
              kind="secondary"
              label="К анкетам"
              onPress={() => router.replace("/union/recommendations")}
            />
          </UnionEmpty>
        }
      >
        {likes ? <ListLead>Люди, которые уже проявили интерес и ждут вашего ответа.</ListLead> : null}
      </UnionListPage>
    </>
  );
}
