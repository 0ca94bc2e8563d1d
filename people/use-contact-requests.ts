/*
 * Ties a store of contact requests to the life of a screen and returns its state with the actions
 * on it. Loading starts on mount, on coming into view, on related pushes and, after an error,
 * through the reconnect hook. The actions return nothing, so their outcome shows only in the
 * state.
 */
import { useIsFocused } from "expo-router";
import { useEffect, useRef, useState } from "react";

import { createContactRequestLists } from "./contact-request-lists";
import { createPeopleApi, type ContactRequest } from "./people-api";
import { useContactNews } from "./use-contact-news";

import { useDirectChat } from "@/chat/use-direct-chat";
import { useReloadWhenOnline } from "@/shell/connectivity/use-connectivity";
import { useSession } from "@/shell/session/session-context";
import { useStore } from "@/shell/store";
import { useAppInFront } from "@/shell/use-app-in-front";

/** The member's contact requests, asked for anew whenever they come into view. */
export function useContactRequests({ active }: { active: boolean }) {
  const { api } = useSession();
  const openChat = useDirectChat();
  // The initializer runs on the first render only, so the lists outlast later renders.
  const [requests] = useState(() => createContactRequestLists(createPeopleApi(api)));
  const state = useStore(requests);
  const shown = useIsFocused() && active;
  // Lets a callback that runs later read the present value instead of the one from the render that
  // made it.
  const stillShown = useRef(shown);
  // Stricter than `shown`: the app itself must be in front too.
  const inView = useAppInFront() && shown;

  useEffect(() => {
    stillShown.current = shown;
  }, [shown]);
  // Runs even when the list is out of view. `void` keeps the promise from being returned as the
  // effect's cleanup.
  useEffect(() => void requests.load(), [requests]);
  const load = () => void requests.load();
  useContactNews(inView, load);
  useReloadWhenOnline(state.error !== null, load);

  return {
    ...state,
    load,
    refresh: () => void requests.load({ pulled: true }),
    respond: (request: ContactRequest, accept: boolean) => void requests.respond(request, accept),
    cancel: (request: ContactRequest) => void requests.cancel(request),
    // `openChat` also gets a check it can call to learn whether the list is still shown.
    write: (request: ContactRequest) =>
      void requests.write(request, () => openChat(request.user.userId, () => stillShown.current)),
  };
}
