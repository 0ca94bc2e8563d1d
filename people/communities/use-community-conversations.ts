import { useNavigation, useRouter } from "expo-router";
import { useState } from "react";

import { markJoined } from "./community-discovery";

import { createChatApi } from "@/chat/chat-api";
import type { DiscoverItem } from "@/chat/records";
import { showAlert } from "@/shell/alert";
import { screenErrorText } from "@/shell/api/error-text";
import { ensureDone } from "@/shell/api/send-once";
import { usePagedList } from "@/shell/lists/use-paged-list";
import { returnToRoom } from "@/shell/open-rooms";
import { useSession } from "@/shell/session/session-context";
import { createStore } from "@/shell/store";
import { confirmTap } from "@/shell/ui/haptics";
import { useInView } from "@/shell/use-app-in-front";
import { useLateFailure } from "@/shell/use-late-failure";
import { useSingleAction } from "@/shell/use-single-action";

const SCREEN = "app/communities/[id]";

/** The groups and channels of a community that a member may enter, and how they do. */
export function useCommunityConversations(communityId: string) {
  const router = useRouter();
  const navigation = useNavigation();
  const chat = createChatApi(useSession().api);
  const [joined] = useState(() => createStore<readonly string[]>([]));
  const [entered, setEntered] = useState<string | null>(null);
  const [joinError, setJoinError] = useState<{ conversationId: string; message: string } | null>(null);
  const { busy, run } = useSingleAction();
  const tellLate = useLateFailure("Вы не вступили в беседу");

  const { items, error, loading, refreshing, load, refresh, change } = usePagedList<DiscoverItem, never>({
    keepFormerList: true,
    enabled: useInView(),
    fetchPage: async () => {
      const known = joined.get().length;
      const { items } = await chat.discover({ communityId });
      // What was joined meanwhile isn't in the answer yet.
      return { items: joined.get().slice(known).reduce(markJoined, items), next: null };
    },
    keyOf: ({ conversation }) => conversation.id,
    describeError: (failure) => screenErrorText(SCREEN, failure, "Не удалось загрузить беседы общины"),
  });

  const open = (id: string) => {
    if (!returnToRoom(id)) router.navigate({ pathname: "/chat/[id]", params: { id } });
  };

  const enter = async (id: string) => {
    confirmTap();
    setEntered(id);
    setJoinError(null);
    try {
      await ensureDone(chat.subscribe(id), async () => {
        const found = await chat.discover({ communityId });
        return found.items.some((item) => item.joined && item.conversation.id === id);
      });
    } catch (failure) {
      const message = screenErrorText(SCREEN, failure, "Не получилось войти в беседу");
      setJoinError({ conversationId: id, message });
      tellLate(failure, message);
      return;
    }
    if (navigation.isFocused()) open(id);
    joined.set([...joined.get(), id]);
    change((shown) => markJoined(shown, id));
  };

  const join = ({ conversation: { id, kind, title } }: DiscoverItem) => {
    if (busy) return;
    const start = () => run(() => enter(id));
    if (kind === "channel") {
      start();
      return;
    }
    showAlert({
      title: `Вступить в «${title}»?`,
      message: "Участники группы увидят, что вы вступили.",
      isAskedFor: true,
      buttons: [
        { text: "Отмена", style: "cancel" },
        { text: "Вступить", onPress: start },
      ],
    });
  };

  return {
    items,
    error,
    loading,
    refreshing,
    load,
    refresh,
    open,
    join,
    /** The conversation that the member is entering. */
    joining: busy ? entered : null,
    joinError,
  };
}
