import { FactPill } from "./fact-pill";
import { CheckIcon } from "./icons";

import { dark } from "@/shell/ui/theme";
import { DECISION_LABELS } from "@/union/labels";
import type { UnionDecision } from "@/union/records";

/** What the member decided on this candidate before. */
export function DecisionPill({ decision }: { decision: UnionDecision | null }) {
  if (decision === null) return null;
  return <FactPill icon={<CheckIcon color={dark.text0} />}>{DECISION_LABELS[decision].full}</FactPill>;
}
