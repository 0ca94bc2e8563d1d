import type { ChatApi } from "./chat-api";
import type { ChatCreateRequest } from "./records";

import { isRefusal } from "@/shell/api/refusal";

export type MakeConversation = (request: ChatCreateRequest & { title: string }) => Promise<{ id: string }>;

/** Makes groups and channels. One whose answer was lost is looked for before it goes out again. */
export function createConversationSender(chat: Pick<ChatApi, "list" | "create">): MakeConversation {
  let doubtful: string | null = null;

  return async (request) => {
    const key = JSON.stringify(request);
    if (key === doubtful) {
      const { conversations } = await chat.list();
      const arrived = conversations.find(
        ({ kind, title, myRole, lastMessage }) =>
          kind === request.kind && title === request.title && myRole === "owner" && !lastMessage,
      );
      if (arrived) return arrived;
    }
    try {
      return await chat.create(request);
    } catch (error) {
      doubtful = isRefusal(error) ? null : key;
      throw error;
    }
  };
}
