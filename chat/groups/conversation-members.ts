import type { ChatConversation, ConversationUpdate, ChatMember, ChatPerson, ChatRole } from "../records";
import { sentDescription, sentTitle } from "./group-draft";

type Kind = ChatConversation["kind"];

export const CHAT_MEMBER_ROLE_LABELS: Readonly<Record<ChatRole, string>> = {
  owner: "Владелец",
  admin: "Администратор",
  member: "Участник",
};

const ROLE_ORDER: readonly ChatRole[] = ["owner", "admin", "member"];

export function canInvite(kind: Kind, myRole: ChatRole): boolean {
  return kind !== "direct" && (myRole === "owner" || myRole === "admin");
}

export const canEditConversation = canInvite;

export function canDeleteConversation(kind: Kind, myRole: ChatRole): boolean {
  return kind !== "direct" && myRole === "owner";
}

/** Owners remove anyone but themselves, admins remove plain members. */
export function canRemoveMember({
  kind,
  myRole,
  targetRole,
  isMe,
}: {
  kind: Kind;
  myRole: ChatRole;
  targetRole: ChatRole;
  isMe: boolean;
}): boolean {
  if (!canInvite(kind, myRole) || isMe || targetRole === "owner") return false;
  return myRole === "owner" || targetRole === "member";
}

export function canSetRole(myRole: ChatRole, targetRole: ChatRole): boolean {
  return myRole === "owner" && targetRole !== "owner";
}

export function nextRoleAction(targetRole: ChatRole): { role: "admin" | "member"; label: string } {
  return targetRole === "admin"
    ? { role: "member", label: "Снять права" }
    : { role: "admin", label: "Сделать админом" };
}

export function leaveLabel(kind: Kind): string {
  return kind === "channel" ? "Отписаться" : "Выйти из группы";
}

export function sortMembers(members: readonly ChatMember[]): ChatMember[] {
  const { compare } = new Intl.Collator("ru");
  return [...members].sort((a, b) => placeOf(a.role) - placeOf(b.role) || compare(a.user.name, b.user.name));
}

export function withoutMember(members: readonly ChatMember[], userId: string): ChatMember[] {
  return members.filter(({ user }) => user.id !== userId);
}

export function withRole(members: readonly ChatMember[], userId: string, role: ChatRole): ChatMember[] {
  return members.map((member) => (member.user.id === userId ? { ...member, role } : member));
}

export function memberIdsOf(members: readonly ChatMember[]): string[] {
  return members.map(({ user }) => user.id);
}

/** The people who can still be invited. */
export function inviteCandidates(people: readonly ChatPerson[], memberIds: readonly string[]): ChatPerson[] {
  const present = new Set(memberIds);
  return people.filter(({ id }) => !present.has(id));
}

function placeOf(role: ChatRole): number {
  const place = ROLE_ORDER.indexOf(role);
  return place === -1 ? ROLE_ORDER.length : place;
}

/** The description is sent even when it is empty: that is how it is taken away. */
export function buildConversationUpdate({
  title,
  description,
  visibility,
}: ConversationUpdate): ConversationUpdate {
  return { title: sentTitle(title), description: sentDescription(description), visibility };
}

/** What waits for the member's confirmation. */
export type MemberAction =
  { kind: "remove"; userId: string; name: string } | { kind: "leave" } | { kind: "delete" };

export function describeMemberAction(
  action: MemberAction,
  kind: Kind,
): { title: string; message: string; confirmLabel: string } {
  switch (action.kind) {
    case "remove":
      return {
        title: "Исключить из беседы",
        message: `${action.name} больше не увидит переписку. Позвать обратно можно в любой момент.`,
        confirmLabel: "Исключить",
      };
    case "leave":
      return kind === "channel"
        ? {
            title: "Отписаться от канала",
            message: "Новые записи перестанут приходить. Вернуться можно через каталог общины.",
            confirmLabel: "Отписаться",
          }
        : {
            title: "Выйти из группы",
            message: "Переписка пропадёт из списка. Вернуться можно, только если позовут снова.",
            confirmLabel: "Выйти",
          };
    case "delete":
      return {
        title: "Удалить беседу",
        message: "Беседа исчезнет вместе со всей перепиской у всех участников. Вернуть будет нельзя.",
        confirmLabel: "Удалить",
      };
  }
}
