import type { ChatMember, ChatRole } from "../records";
import {
  canDeleteConversation,
  canInvite,
  canRemoveMember,
  canSetRole,
  sortMembers,
} from "./conversation-members";

const roles: ChatRole[] = ["owner", "admin", "member"];

test.each([
  { myRole: "owner", invites: true, deletes: true, removes: ["admin", "member"], ranks: ["admin", "member"] },
  { myRole: "admin", invites: true, deletes: false, removes: ["member"], ranks: [] },
  { myRole: "member", invites: false, deletes: false, removes: [], ranks: [] },
] as const)("rights of $myRole", ({ myRole, invites, deletes, removes, ranks }) => {
  const removable = (isMe: boolean) =>
    roles.filter((targetRole) => canRemoveMember({ kind: "group", myRole, targetRole, isMe }));
  expect(canInvite("channel", myRole)).toBe(invites);
  expect(canDeleteConversation("group", myRole)).toBe(deletes);
  expect(removable(false)).toEqual(removes);
  expect(removable(true)).toEqual([]);
  expect(roles.filter((targetRole) => canSetRole(myRole, targetRole))).toEqual(ranks);
  expect(canInvite("direct", myRole) || canDeleteConversation("direct", myRole)).toBe(false);
});

test("members stand by role, then by the Russian alphabet", () => {
  const member = (name: string, role: ChatRole): ChatMember => ({
    user: { id: name, name },
    role,
    joinedAt: "",
  });
  const sorted = sortMembers([
    member("Жанна", "member"),
    member("ёлка", "member"),
    member("Елена", "member"),
    member("Яна", "admin"),
    member("Юрий", "owner"),
  ]);
  expect(sorted.map(({ user }) => user.name)).toEqual(["Юрий", "Яна", "Елена", "ёлка", "Жанна"]);
});
