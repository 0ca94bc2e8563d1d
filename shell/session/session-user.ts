import { resolveDisplayName, type AudienceStage, type LineageId } from "@/contracts/catalogue";

/** The signed-in member, as every screen sees them. */
export type SessionUser = {
  id: string;
  email: string;
  name: string;
  spiritualName: string | null;
  displayName: string;
  avatarUrl: string | null;
  gender: string | null;
  spiritualStage: AudienceStage | null;
  lineage: LineageId | null;
};

type Optional<T> = { [Key in keyof T]?: T[Key] | null };

/** What GET /users/me answers, as far as the session reads it. */
export type MemberReply = Pick<SessionUser, "id" | "email" | "name"> &
  Optional<Omit<SessionUser, "id" | "email" | "name">>;

export function toSessionUser(member: MemberReply): SessionUser {
  return {
    id: member.id,
    email: member.email,
    name: member.name,
    spiritualName: member.spiritualName ?? null,
    displayName: member.displayName ?? resolveDisplayName(member),
    avatarUrl: member.avatarUrl ?? null,
    gender: member.gender ?? null,
    spiritualStage: member.spiritualStage ?? null,
    lineage: member.lineage ?? null,
  };
}
