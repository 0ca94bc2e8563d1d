import type { CommunityJoinPolicy, CommunityMembership, CommunityMemberRole } from "./communities-api";

import { COMMUNITY_KINDS, type CommunityKind } from "@/contracts/communities";

export const COMMUNITY_KIND_LABELS: Readonly<Record<CommunityKind, string>> = {
  yatra: "Ятра",
  temple: "Храм",
  ashram: "Ашрам",
  nama_hatta: "Нама-хатта",
  farm: "Ферма, го-шала",
  club: "Клуб",
  center: "Центр",
  project: "Проект",
};

export const COMMUNITY_KIND_ORDER: readonly CommunityKind[] = COMMUNITY_KINDS;

export const COMMUNITY_MEMBER_ROLE_LABELS: Readonly<Record<CommunityMemberRole, string>> = {
  owner: "Владелец",
  admin: "Администратор",
  moderator: "Модератор",
  member: "Участник",
};

export const COMMUNITY_JOIN_POLICY_LABELS: Readonly<Record<CommunityJoinPolicy, string>> = {
  request_approval: "По заявке",
  open: "Вступают свободно",
  invite_only: "Только по приглашению",
};

export const COMMUNITY_JOIN_POLICY_ORDER: readonly CommunityJoinPolicy[] = [
  "request_approval",
  "open",
  "invite_only",
];

const SEPARATOR = " · ";
const joined = (parts: readonly (string | null | undefined)[]) => parts.filter(Boolean).join(SEPARATOR);

/** What a community is and where. Both may come from a link, so the kind can be any text or none. */
export function communityContext(community: { kind?: string | null; city?: string | null }): string {
  const kind = COMMUNITY_KIND_ORDER.find((known) => known === community.kind);
  return joined([kind && COMMUNITY_KIND_LABELS[kind], community.city]);
}

/** The same with what the member is there, unless that is a member like others. */
export function membershipMeta(community: Pick<CommunityMembership, "kind" | "city" | "role">): string {
  const role = community.role === "member" ? null : COMMUNITY_MEMBER_ROLE_LABELS[community.role];
  return joined([communityContext(community), role]);
}
