import * as v from "valibot";

import { AUDIENCE_STAGES, type AudienceStage } from "@/contracts/audience-stages";
import { LINEAGE_IDS, type LineageId } from "@/contracts/lineages";
import { resolveDisplayName } from "@/contracts/profile";
import { id, orNull, text } from "@/shell/api/schema";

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
  /** False when the portal's word on gender or stage can't be read: then null doesn't say that there is none. */
  answersKnown: boolean;
};

/** Undefined for an answer that is missing or can't be read, unlike null, by which the portal says "none". */
function answer<const S extends v.GenericSchema>(schema: S) {
  return v.fallback(v.nullish(schema), undefined);
}

/** The member's own record, as far as the session reads it. Each change of the profile answers it as well. */
export const memberReply = v.object({
  id,
  email: text,
  name: text,
  spiritualName: orNull(v.string()),
  displayName: orNull(v.string()),
  avatarUrl: orNull(v.string()),
  gender: answer(v.string()),
  spiritualStage: answer(v.picklist([...AUDIENCE_STAGES, ""])),
  lineage: orNull(v.picklist(LINEAGE_IDS)),
});

export type MemberReply = v.InferOutput<typeof memberReply>;

export function toSessionUser(member: MemberReply): SessionUser {
  return {
    ...member,
    displayName: member.displayName ?? resolveDisplayName(member),
    gender: member.gender ?? null,
    spiritualStage: member.spiritualStage || null,
    answersKnown: member.gender !== undefined && member.spiritualStage !== undefined,
  };
}

export const sessionUser = v.pipe(memberReply, v.transform(toSessionUser));
