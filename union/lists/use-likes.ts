import { useState } from "react";

import { createFavorites } from "../favorites";
import type { ConnectionRequest, ConnectionRequestLists, RequestAnswer } from "../records";
import { useSwipeOutbox } from "../use-swipe-outbox";
import { useUnionApi } from "../use-union-api";
import { answerRequest } from "./answer-request";
import { listsAfterNews, pendingLikes, withAnswer } from "./connection-lists";
import { useUnionList } from "./use-union-list";

import { useStore } from "@/shell/store";

/** Who likes the member, and what is answered. */
export function useLikes() {
  const unionApi = useUnionApi();
  const outbox = useSwipeOutbox();
  const [favorites] = useState(() => createFavorites(unionApi));
  const starred = new Set(useStore(favorites));
  const list = useUnionList<ConnectionRequestLists, string>(
    async () => {
      const [requests] = await Promise.all([unionApi.connectionRequests(), favorites.load()]);
      return requests;
    },
    "Не удалось загрузить лайки.",
    listsAfterNews,
  );

  const respond = (request: ConnectionRequest, answer: RequestAnswer) =>
    list.change({
      userId: request.user.id,
      running: request.id,
      send: () => answerRequest(unionApi, outbox, request, answer),
      failure: "Не удалось ответить.",
      outcome: (lists) => withAnswer(lists, request.id, answer, new Date()),
    });

  const star = async ({ user }: ConnectionRequest) => {
    try {
      await favorites.toggle(user.id);
    } catch {
      list.setActionError("Не удалось изменить избранное.");
    }
  };

  return {
    list,
    likes: list.data && pendingLikes(list.data, starred),
    starred,
    respond,
    star: (like: ConnectionRequest) => void star(like),
  };
}
