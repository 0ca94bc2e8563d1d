/*
 * Registers the member endpoints that create, edit, delete and join conversations, and those that
 * add, remove, promote and let go of their members. Handlers look a conversation up through the
 * store, check the caller, change the stored object in place and have the store tell the people
 * concerned. Management routes go through enterAs, which yields the conversation to a caller with
 * one of the listed roles. Refusals are thrown as PortalError with an HTTP status. The owner role
 * is given at creation, and no route here passes it on or takes it away.
 */
import type { Portal } from "../../portal";
import { readIds, readOneOf, readOptionalText, readText } from "../../server/input";
import { PortalError } from "../../server/portal-error";
import type { Notifications } from "../notifications";
import type { Chat } from "./chat-actions";
import {
  type ConversationStore,
  type Membership,
  newConversation,
  newMembership,
  type StoredConversation,
} from "./conversation-store";

const TITLE_LENGTH = 80;
const DESCRIPTION_LENGTH = 300;

export function groupRoutes({ routes, members, communities }: Portal, { store, openDirect }: Chat): void {
  routes.member("POST /chat/conversations", (exchange, { id: userId }) => {
    const body = exchange.json();
    const kind = readOneOf(body.kind, "Вид беседы", ["direct", "group", "channel"]);
    // A direct conversation is settled here: openDirect supplies the conversation for the pair,
    // and a title, member list or community in the body is ignored.
    if (kind === "direct") {
      const other = members.find(String(body.userId));
      if (!other || other.id === userId) throw new PortalError(400, "Такого собеседника нет");
      return store.view(openDirect(userId, other.id), userId);
    }
    const title = readText(body.title, "Название", TITLE_LENGTH);
    // Member ids in the body count for a group alone; a channel starts with its creator as the
    // sole member.
    const memberIds = kind === "group" ? readMemberIds(members, body.memberIds) : [];
    // The creator's pair comes last because a later pair wins in a Map: a creator who also lists
    // their own id in memberIds still ends up as owner, not as member.
    const conversation = newConversation(
      kind,
      title,
      new Map([
        ...memberIds.map((id): [string, Membership] => [id, newMembership("member")]),
        [userId, newMembership("owner")],
      ]),
    );
    // A group may name a community and then needs plain membership in it. A channel must belong to
    // one, and its creator needs the owner or admin role there and an active community.
    if (kind === "channel" || body.communityId !== undefined) {
      const community = communities.find(String(body.communityId));
      const role = community?.members.get(userId);
      if (!community || !role) throw new PortalError(403, "Вы не состоите в этой общине");
      if (kind === "channel") {
        if (role !== "owner" && role !== "admin")
          throw new PortalError(403, "Каналы общины открывает её администрация");
        if (community.status !== "active") throw new PortalError(409, "Община ещё не подтверждена");
        conversation.description = readOptionalText(body.description, "Описание", DESCRIPTION_LENGTH);
        conversation.visibility = "public";
      }
      conversation.communityId = community.id;
    }
    // The checks of this handler all stand above, so a refused request leaves no half-made
    // conversation in the store.
    store.add(conversation);
    store.sendChanged(conversation);
    return store.view(conversation, userId);
  });

  routes.member("POST /chat/conversations/{id}", (exchange, { id: userId }) => {
    const conversation = enterAs(store, exchange.param("id"), userId, ["owner", "admin"]);
    const body = exchange.json();
    conversation.title = readText(body.title, "Название", TITLE_LENGTH);
    conversation.description = readOptionalText(body.description, "Описание", DESCRIPTION_LENGTH);
    conversation.visibility = readOneOf(body.visibility, "Кто может войти", ["private", "public"]);
    store.sendChanged(conversation);
    return store.view(conversation, userId);
  });

  routes.member("DELETE /chat/conversations/{id}", (exchange, { id: userId }) => {
    const conversation = enterAs(store, exchange.param("id"), userId, ["owner"]);
    // Sent before the removal, while the conversation is still stored and its member list can name
    // the receivers.
    store.sendRemoved(conversation, conversation.members.keys());
    store.remove(conversation.id);
  });

  routes.member("POST /chat/conversations/{id}/subscribe", (exchange, { id: userId }) => {
    // Uses find rather than enter, since enter also hands back the caller's own membership and a
    // newcomer has none yet.
    const conversation = store.find(exchange.param("id"));
    // Tested before visibility, so a repeated call from a member ends quietly, even in a private
    // group, and leaves their role as it is.
    if (conversation.members.has(userId)) return;
    if (conversation.kind === "direct" || conversation.visibility !== "public") {
      throw new PortalError(403, "Сюда можно войти только по приглашению");
    }
    conversation.members.set(userId, newMembership("member"));
    store.sendChanged(conversation);
  });
}

export function memberRoutes({ routes, members }: Portal, { store }: Chat, { notify }: Notifications): void {
  // Tells the leaver by id, then deletes the membership, then announces the change, so that the
  // last event is built from a list they are no longer in.
  const removeMember = (conversation: StoredConversation, userId: string): void => {
    store.sendRemoved(conversation, [userId]);
    conversation.members.delete(userId);
    store.sendChanged(conversation);
  };
  // Returns the whole membership, not just the role. It is the stored object, so the role route
  // below changes the conversation by assigning to it.
  const roleOf = (conversation: StoredConversation, userId: string) => {
    const member = conversation.members.get(userId);
    if (!member) throw new PortalError(404, "Этого человека в беседе нет");
    return member;
  };

  routes.member("POST /chat/conversations/{id}/members", (exchange, { id: userId }) => {
    const conversation = enterAs(store, exchange.param("id"), userId, ["owner", "admin"]);
    // The whole list is checked before the first addition, so one unknown id refuses the request
    // with nobody added.
    for (const id of readMemberIds(members, exchange.json().userIds)) {
      // Skipping present members keeps an admin from being reset to member and spares them a
      // second notification; an id listed twice is handled the same way.
      if (conversation.members.has(id)) continue;
      conversation.members.set(id, newMembership("member"));
      const url = `/chat/${conversation.id}`;
      notify(id, { title: "Вас добавили в беседу", body: `«${conversation.title}»`, category: "chat", url });
    }
    store.sendChanged(conversation);
  });

  routes.member("DELETE /chat/conversations/{id}/members/me", (exchange, { id: userId }) => {
    const { conversation, me } = store.enter(exchange.param("id"), userId);
    if (conversation.kind === "direct" || conversation.official) {
      throw new PortalError(403, "Из этой беседы нельзя выйти");
    }
    if (me.role === "owner")
      throw new PortalError(409, "Владелец не может выйти — беседу можно только удалить");
    removeMember(conversation, userId);
  });

  routes.member("DELETE /chat/conversations/{id}/members/{userId}", (exchange, { id: userId }) => {
    const conversation = enterAs(store, exchange.param("id"), userId, ["owner", "admin"]);
    const targetId = exchange.param("userId");
    const target = roleOf(conversation, targetId);
    // The owner may remove admins and members, an admin just plain members. An admin aiming at
    // another admin gets 403, as does the owner aiming at themselves.
    const mayRemove = conversation.members.get(userId)?.role === "owner" || target.role === "member";
    if (!mayRemove || target.role === "owner")
      throw new PortalError(403, "Этого участника вы убрать не можете");
    removeMember(conversation, targetId);
  });

  routes.member("POST /chat/conversations/{id}/members/{userId}/role", (exchange, { id: userId }) => {
    const conversation = enterAs(store, exchange.param("id"), userId, ["owner"]);
    const target = roleOf(conversation, exchange.param("userId"));
    if (target.role === "owner") throw new PortalError(403, "Роль владельца не меняется");
    // Owner is not among the accepted values, so a conversation can't gain a second owner here.
    target.role = readOneOf(exchange.json().role, "Роль", ["admin", "member"]);
    store.sendChanged(conversation);
  });
}

/**
 * Finds the conversation for a caller whose role is listed. Direct conversations are refused
 * whatever the role, so routes built on this never rename, delete or add people to a private
 * dialogue.
 */
function enterAs(
  store: ConversationStore,
  id: string,
  userId: string,
  roles: Membership["role"][],
): StoredConversation {
  const { conversation, me } = store.enter(id, userId);
  if (conversation.kind === "direct" || !roles.includes(me.role)) {
    throw new PortalError(403, "На это у вас нет прав");
  }
  return conversation;
}

/**
 * Returns the ids unchanged once each is found on the portal; the first unknown one throws.
 */
function readMemberIds(members: Portal["members"], value: unknown): string[] {
  return readIds(value, "Участники").map((id) => {
    if (!members.find(id)) throw new PortalError(400, "Такого участника на портале нет");
    return id;
  });
}
