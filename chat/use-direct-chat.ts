import { useNavigation, useRouter } from "expo-router";

import { createChatApi } from "./chat-api";

import { returnToRoom } from "@/shell/open-rooms";
import { useSession } from "@/shell/session/session-context";

/**
 * Opens the conversation of two, unless the member has gone on meanwhile; `wanted` may know more of that. Fails as the
 * request does.
 */
export function useDirectChat(): (userId: string, wanted?: () => boolean) => Promise<void> {
  const router = useRouter();
  const navigation = useNavigation();
  const chat = createChatApi(useSession().api);
  return async (userId, wanted = () => true) => {
    const { id } = await chat.createDirect(userId);
    if (!navigation.isFocused() || !wanted() || returnToRoom(id)) return;
    router.push({ pathname: "/chat/[id]", params: { id } });
  };
}
