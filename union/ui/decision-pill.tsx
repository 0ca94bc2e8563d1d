import { DECISION_LABELS } from "../labels";
import type { UnionDecision } from "../records";
import { FactPill } from "./fact-pill";
import { CheckIcon } from "./icons";

import { dark } from "@/shell/ui/theme";

/** What the member decided on this candidate before. */
export function DecisionPill({ decision }: { decision: UnionDecision | null }) {
  if (decision === null) return null;
  return <FactPill icon={<CheckIcon color={dark.text0} />}>{DECISION_LABELS[decision].full}</FactPill>;
}
