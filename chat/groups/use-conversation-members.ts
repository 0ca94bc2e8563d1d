/*
 * Loads the members of one conversation and, if the reader may invite, the people who could be
 * added, then carries out changes. Invitations and new roles go straight through changeUser;
 * removing, leaving and deleting first become the pending action and are sent on confirm. A
 * successful change to a member is applied to the loaded list, while leaving or deleting navigates
 * away. Failures of either path end up in the one actionError.
 */
import { useRouter } from "expo-router";
import { useState } from "react";

import { createChatApi } from "../chat-api";
import type { ChatMember, ChatPerson, ConversationMembers } from "../records";
import { canInvite, sortMembers, withoutMember, withRole, type MemberAction } from "./conversation-members";

import { ApiError, FormerMemberError } from "@/shell/api/api-client";
import { screenErrorText } from "@/shell/api/error-text";
import { ensureDone, LOOK_LIMIT_MS } from "@/shell/api/send-once";
import type { ListPage } from "@/shell/lists/paged-list";
import { usePagedList } from "@/shell/lists/use-paged-list";
import { useSession } from "@/shell/session/session-context";
import { settleWithin } from "@/shell/settle-within";
import { createStore, useStore } from "@/shell/store";
import { confirmTap } from "@/shell/ui/haptics";
import { useFailureText } from "@/shell/use-late-failure";
import { useWhenInFront } from "@/shell/use-when-in-front";

const SCREEN = "app/chat/members/[id]";

type MembersPage = ListPage<ChatMember, never> & { conversation: ConversationMembers };

/** Who is in a group or channel, and what the member does with them. Leaving or deleting it leads to the tabs. */
export function useConversationMembers(conversationId: string) {
  const router = useRouter();
  const whenInFront = useWhenInFront();
  const chat = createChatApi(useSession().api);
  // A store rather than plain state, because get shows a set at once: a second press before the
  // next render already sees the first. The same holds for confirming below.
  const [busyUser] = useState(() => createStore<string | null>(null));
  const [confirming] = useState(() => createStore(false));
  const [pendingAction, setPendingAction] = useState<MemberAction | null>(null);
  const [actionError, setActionError] = useState<string | null>(null);
  const failureText = useFailureText(SCREEN);

  const { items, firstPage, error, loading, load, change } = usePagedList<ChatMember, never, MembersPage>({
    fetchPage: async () => {
      const conversation = await chat.members(conversationId);
      // The members come as a single page, so there is no next one. The conversation rides along
      // and is read back through firstPage.
      return { items: sortMembers(conversation.members), next: null, conversation };
    },
    keyOf: ({ user }) => user.id,
    describeError: (failure) => screenErrorText(SCREEN, failure, "Не удалось загрузить участников"),
  });

  const conversation = firstPage?.conversation ?? null;
  // Waits for the conversation, as the right to invite depends on its kind and on the reader's
  // role in it.
  const people = usePagedList<ChatPerson, never>({
    enabled: conversation !== null && canInvite(conversation.kind, conversation.myRole),
    fetchPage: async () => ({ items: (await chat.people()).people, next: null }),
    keyOf: ({ id }) => id,
    describeError: (failure) => screenErrorText(SCREEN, failure, "Не удалось загрузить список"),
  });

  // Asks the portal anew instead of using the loaded list, since the question is whether a change
  // took hold there.
  const lists = async (isWanted: (member: ChatMember) => boolean) =>
    (await chat.members(conversationId)).members.some(isWanted);
  /** Also when an earlier try had done it: the portal tells nothing of a conversation to whoever isn't in it. */
  const orClosed = (request: Promise<unknown>) =>
    request.catch(async (failure: unknown) => {
      if (failure instanceof FormerMemberError) throw failure;
      // A request that failed may still have been carried out, so the members are read once within
      // a time limit. Say leaving fails on the network: if this read is answered with 404, the
      // catch ends normally and leaving counts as done; if it returns members or runs out of time,
      // the first failure is thrown.
      const look = await settleWithin(chat.members(conversationId), LOOK_LIMIT_MS);
      const answer = look?.ok === false ? look.error : null;
      if (answer instanceof FormerMemberError) throw answer;
      if (!(answer instanceof ApiError && [403, 404].includes(answer.status))) throw failure;
    });

  const changeUser = async (
    userId: string,
    request: () => Promise<unknown>,
    apply: (members: readonly ChatMember[]) => readonly ChatMember[],
    fallback: string,
  ) => {
    // Dropped, not queued: one such change runs at a time for the whole list, whichever user it is
    // for.
    if (busyUser.get() !== null) return;
    confirmTap();
    busyUser.set(userId);
    setActionError(null);
    const failure = await failureText(request(), fallback);
    // Sorted again because a new member or a new role can change a row's place.
    if (failure === null) change((members) => sortMembers(apply(members)));
    else setActionError(failure);
    busyUser.set(null);
  };

  const send = (action: MemberAction) => {
    switch (action.kind) {
      case "remove":
        return ensureDone(
          chat.removeMember(conversationId, action.userId),
          async () => !(await lists(({ user }) => user.id === action.userId)),
        );
      case "leave":
        return orClosed(chat.leave(conversationId));
      case "delete":
        return orClosed(chat.removeConversation(conversationId));
    }
  };

  const confirm = async () => {
    // Taken from this render and kept through the wait, so the outcome belongs to what was
    // confirmed even if another question is open by then.
    const action = pendingAction;
    if (!action || confirming.get()) return;
    confirming.set(true);
    setActionError(null);
    const failure = await failureText(send(action), "Не получилось");
    if (failure !== null) setActionError(failure);
    else if (action.kind === "remove") change((members) => withoutMember(members, action.userId));
    else whenInFront(() => router.dismissTo("/"));
    // The member may have closed the dialog meanwhile and asked for something else.
    setPendingAction((current) => (current === action ? null : current));
    confirming.set(false);
  };

  return {
    conversation,
    members: items ?? [],
    loadError: error,
    loading,
    load,
    people,
    busyUserId: useStore(busyUser),
    actionError,
    invite: (person: ChatPerson) =>
      void changeUser(
        person.id,
        () =>
          ensureDone(chat.addMembers(conversationId, [person.id]), () =>
            lists(({ user }) => user.id === person.id),
          ),
        (members) => [...members, { user: person, role: "member", joinedAt: new Date().toISOString() }],
        "Не получилось позвать",
      ),
    setRole: (userId: string, role: "admin" | "member") =>
      void changeUser(
        userId,
        () =>
          ensureDone(chat.setMemberRole(conversationId, userId, role), () =>
            lists((member) => member.user.id === userId && member.role === role),
          ),
        (members) => withRole(members, userId, role),
        "Не получилось сменить права",
      ),
    pendingAction,
    ask: setPendingAction,
    // Only closes the question: a request already sent goes on, and its result still counts.
    cancel: () => setPendingAction(null),
    confirming: useStore(confirming),
    confirm: () => void confirm(),
  };
}
