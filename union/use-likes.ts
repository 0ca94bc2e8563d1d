import { useRef, useState } from "react";

import { answerRequest } from "./answer-request";
import { pendingLikes, withAnswer, withoutMember } from "./connection-lists";
import { createFavorites } from "./favorites";
import type { ConnectionRequest, ConnectionRequestLists } from "./records";
import { useUnionApi } from "./use-union-api";
import { useUnionList } from "./use-union-list";

import { DOUBLE_PRESS_MS } from "@/shell/double-press";
import { useStore } from "@/shell/store";

/** Who likes the member, and what is answered. */
export function useLikes() {
  const unionApi = useUnionApi();
  const [favorites] = useState(() => createFavorites(unionApi));
  const starred = new Set(useStore(favorites));
  const list = useUnionList<ConnectionRequestLists, string>(
    async () => {
      const [requests] = await Promise.all([unionApi.connectionRequests(), favorites.load()]);
      return requests;
    },
    "Не удалось загрузить лайки.",
    withoutMember,
  );
  const lastStar = useRef({ userId: "", at: -Infinity });

  const respond = (request: ConnectionRequest, answer: "accept" | "decline") =>
    list.change({
      running: request.id,
      send: () => answerRequest(unionApi, request, answer),
      failure: "Не удалось ответить.",
      outcome: (lists) => withAnswer(lists, request.id, answer, new Date()),
    });

  const star = async ({ user }: ConnectionRequest) => {
    // A star moves its card away: the second half of a double press hits the one of somebody else.
    const { userId, at } = lastStar.current;
    if (userId !== user.id && performance.now() - at < DOUBLE_PRESS_MS) return;
    lastStar.current = { userId: user.id, at: performance.now() };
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
