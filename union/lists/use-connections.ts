import type { ConnectionRequest, ConnectionRequestLists, RequestAnswer } from "../records";
import { useIncomingPending } from "../use-incoming-pending";
import { useSwipeOutbox } from "../use-swipe-outbox";
import { useUnionApi } from "../use-union-api";
import { answerRequest } from "./answer-request";
import { connectionLists, listsAfterNews, withAnswer } from "./connection-lists";
import { useUnionList } from "./use-union-list";

import { useDirectChat } from "@/chat/use-direct-chat";
import { confirmTap } from "@/shell/ui/haptics";

export type ConnectionAction = "accept" | "decline" | "write";
type Running = { requestId: string; action: ConnectionAction };

/** The member's requests in both directions, and what is done about them. */
export function useConnections() {
  const unionApi = useUnionApi();
  const outbox = useSwipeOutbox();
  const openChat = useDirectChat();
  const list = useUnionList<ConnectionRequestLists, Running>(
    () => unionApi.connectionRequests(),
    "Не удалось загрузить связи.",
    listsAfterNews,
  );

  const respond = (request: ConnectionRequest, answer: RequestAnswer) =>
    list.change({
      userId: request.user.id,
      running: { requestId: request.id, action: answer },
      send: () => answerRequest(unionApi, outbox, request, answer),
      failure: "Не удалось выполнить действие.",
      outcome: (lists) => withAnswer(lists, request.id, answer, new Date()),
    });

  const write = ({ id: requestId, user }: ConnectionRequest) =>
    list.act(
      { requestId, action: "write" },
      () => {
        confirmTap();
        return openChat(user.id);
      },
      "Не удалось открыть переписку.",
    );

  return {
    list,
    incomingPending: useIncomingPending(unionApi),
    lists: list.data && connectionLists(list.data),
    runningOf: ({ id }: ConnectionRequest): ConnectionAction | null =>
      list.running?.requestId === id ? list.running.action : null,
    respond,
    write,
  };
}
