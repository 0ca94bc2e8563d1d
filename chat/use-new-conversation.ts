import { useRouter } from "expo-router";
import { useEffect, useRef, useState } from "react";

import { createChatApi } from "./chat-api";
import { makeConversation } from "./conversation-sender";
import {
  buildCreateRequest,
  defaultChannelCommunityId,
  emptyGroupDraft,
  findNameCollision,
  shouldCheckNameCollision,
  validateGroupDraft,
  type GroupDraft,
} from "./groups/group-draft";
import type { ChannelCommunity, ChatPerson } from "./records";

import { createCommunitiesApi } from "@/people/communities/communities-api";
import { screenErrorText } from "@/shell/api/error-text";
import type { ListPage } from "@/shell/lists/paged-list";
import { usePagedList } from "@/shell/lists/use-paged-list";
import { useSession } from "@/shell/session/session-context";
import { confirmTap } from "@/shell/ui/haptics";
import { useUnfinishedWork } from "@/shell/unfinished-work";
import { createUnsent, useUnsent } from "@/shell/unsent";
import { useLateFailure } from "@/shell/use-late-failure";
import { useWhenInFront } from "@/shell/use-when-in-front";

const SCREEN = "app/chat/new";
const NAME_LOOKUP_DELAY_MS = 350;
const NAME_LOOKUP_PAGE_SIZE = 5;

const unsentConversation = createUnsent<GroupDraft>();

type PeoplePage = ListPage<ChatPerson, never> & { communities: ChannelCommunity[] };

/** The form of a new group or channel. Once made, its chat takes the form's place. */
export function useNewConversation() {
  const router = useRouter();
  const whenInFront = useWhenInFront();
  const { api, user } = useSession();
  const chat = createChatApi(api);
  const unsent = useUnsent(unsentConversation, user?.id);
  const [draft, setDraft] = useState(() => unsent ?? emptyGroupDraft());
  useUnfinishedWork(() => draft.memberIds.length > 0);
  const [error, setError] = useState<string | null>(null);
  const sending = useRef(false);
  const [saving, setSaving] = useState(false);
  const tellLate = useLateFailure("Беседа не создалась");

  const list = usePagedList<ChatPerson, never, PeoplePage>({
    fetchPage: async () => {
      const [{ people }, { communities }] = await Promise.all([chat.people(), chat.channelCommunities()]);
      return { items: people, next: null, communities };
    },
    keyOf: ({ id }) => id,
    describeError: (failure) => screenErrorText(SCREEN, failure, "Не удалось загрузить список"),
  });
  const communities = list.firstPage?.communities ?? [];

  const create = async () => {
    if (sending.current) return;
    const missing = validateGroupDraft(draft);
    setError(missing);
    if (missing !== null) return;
    confirmTap();
    sending.current = true;
    setSaving(true);
    // After a success the form stays as it is until it goes.
    await makeConversation(chat, buildCreateRequest(draft)).then(
      ({ id }) => {
        unsentConversation.forget();
        whenInFront(() => router.replace({ pathname: "/chat/[id]", params: { id } }));
      },
      (failure: unknown) => {
        const text = screenErrorText(SCREEN, failure, "Беседа не создалась");
        setError(text);
        if (tellLate(failure, text)) unsentConversation.keep(user?.id, draft);
        setSaving(false);
        sending.current = false;
      },
    );
  };

  return {
    people: list.items,
    communities,
    loadError: list.error,
    loading: list.loading,
    load: list.load,
    draft,
    change: (part: Partial<GroupDraft>) => setDraft((current) => ({ ...current, ...part })),
    setMode: (mode: GroupDraft["mode"]) => {
      setError(null);
      setDraft((current) => ({
        ...current,
        mode,
        communityId: mode === "channel" ? defaultChannelCommunityId(communities) : current.communityId,
      }));
    },
    sameNamedCommunity: useSameNamedCommunity(draft),
    error,
    saving,
    create: () => void create(),
  };
}

/** The name of a community that the group is called like, though it doesn't belong to it. */
function useSameNamedCommunity(draft: GroupDraft): string | null {
  const { api } = useSession();
  const [found, setFound] = useState<string | null>(null);
  const title = shouldCheckNameCollision(draft) ? draft.title.trim() : "";
  if (!title && found !== null) setFound(null);

  useEffect(() => {
    if (!title) return;
    const lookup = new AbortController();
    const timer = setTimeout(() => {
      createCommunitiesApi(api)
        .search({ q: title, pageSize: NAME_LOOKUP_PAGE_SIZE }, lookup.signal)
        .then(
          ({ items }) => setFound(findNameCollision(items, title)),
          () => setFound(null),
        );
    }, NAME_LOOKUP_DELAY_MS);
    return () => {
      clearTimeout(timer);
      lookup.abort();
    };
  }, [title, api]);
  return found;
}
