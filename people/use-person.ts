import { useEffect, useRef, useState } from "react";

import { createPeopleApi, type Person } from "./people-api";
import { createPersonRequest } from "./person-request";
import { useContactNews } from "./use-contact-news";

import { screenErrorText } from "@/shell/api/error-text";
import { useReloadWhenOnline } from "@/shell/connectivity/use-connectivity";
import { usePagedList } from "@/shell/lists/use-paged-list";
import { useSession } from "@/shell/session/session-context";
import { useStore } from "@/shell/store";
import { useInView } from "@/shell/use-app-in-front";

export const PERSON_SCREEN = "app/people/[id]";

/** One member, and what this member has asked of them. The screen is keyed by the id. */
export function usePerson(userId: string) {
  const { api, user } = useSession();
  const [people] = useState(() => createPeopleApi(api));
  const [contactRequest] = useState(() => createPersonRequest(people, userId));
  const { items, error, loading, load } = usePagedList<Person, never>({
    fetchPage: async () => ({ items: [await people.card(userId)], next: null }),
    keyOf: (person) => person.userId,
    describeError: (failure) => screenErrorText(PERSON_SCREEN, failure, "Не удалось открыть карточку"),
  });
  const own = user?.id === userId;
  const formerUser = useRef(user);
  useEffect(() => {
    // The member has changed their profile on the way.
    if (own && formerUser.current !== null && formerUser.current !== user) load();
    formerUser.current = user;
  }, [own, user, load]);
  const { doubtful, ...request } = useStore(contactRequest);
  // The member may come back from where requests are withdrawn, and the other one may answer before their eyes.
  useContactNews(useInView(), contactRequest.load);
  useReloadWhenOnline(error !== null, load);
  useReloadWhenOnline(doubtful, contactRequest.load);
  return {
    person: items?.[0] ?? null,
    own,
    error,
    loading,
    load,
    ...request,
    sendRequest: contactRequest.send,
  };
}
