import {
  DECISION_LABELS,
  STAGE_LABELS,
  UNION_CHILDREN_LABELS,
  UNION_DIET_LABELS,
  UNION_EDUCATION_LABELS,
  UNION_HOUSING_LABELS,
  UNION_INCOME_LABELS,
  UNION_PRINCIPLE_LABELS,
  UNION_SPIRITUAL_EDUCATION_LABELS,
} from "./labels";
import type { UnionCandidate, UnionDecision, UnionProfile } from "./records";

import { withPlural } from "@/shell/text/plural";

type Person = Pick<UnionCandidate, "name" | "age">;
type Details = Pick<
  UnionProfile,
  | "heightCm"
  | "childrenStatus"
  | "diet"
  | "regulativePrinciples"
  | "education"
  | "spiritualEducation"
  | "housing"
  | "income"
  | "pets"
>;

export function nameWithAge({ name, age }: Person): string {
  return age === null ? name : `${name}, ${age}`;
}

/** For where it may take two lines: the age never stands on one of its own. */
export function wrappingNameWithAge(person: Person): string {
  return nameWithAge(person).replace(/, (\d+)$/, ",\u00a0$1");
}

export function profileSubtitle({
  age,
  city,
  spiritualStage,
}: Pick<UnionCandidate, "age" | "city" | "spiritualStage">): string {
  const parts = [
    age === null ? null : withPlural(age, "год", "года", "лет"),
    city,
    spiritualStage && STAGE_LABELS[spiritualStage],
  ];
  return parts.filter(Boolean).join(" · ") || "—";
}

/** What a screen reader says of a candidate in the grid. */
export function tileAccessibilityLabel(
  person: Person,
  total: number,
  decision: UnionDecision | null,
): string {
  const label = `${nameWithAge(person)} — совместимость ${total}%`;
  return decision === null ? label : `${label}, ${DECISION_LABELS[decision].full.toLowerCase()}`;
}

/** What a profile tells beside its texts, without what it leaves open. */
export function profileDetailRows(profile: Details): { label: string; value: string }[] {
  const { heightCm, childrenStatus, diet, education, spiritualEducation, housing, income } = profile;
  const principles = profile.regulativePrinciples.map((principle) => UNION_PRINCIPLE_LABELS[principle]);
  const rows: [label: string, value: string | null | 0][] = [
    ["Рост", heightCm && `${heightCm} см`],
    ["Дети", childrenStatus && UNION_CHILDREN_LABELS[childrenStatus]],
    ["Питание", diet && UNION_DIET_LABELS[diet]],
    ["Регулирующие принципы", principles.join(", ")],
    ["Образование", education && UNION_EDUCATION_LABELS[education]],
    ["Духовное образование", spiritualEducation && UNION_SPIRITUAL_EDUCATION_LABELS[spiritualEducation]],
    ["Жилищные условия", housing && UNION_HOUSING_LABELS[housing]],
    ["Достаток", income && UNION_INCOME_LABELS[income]],
    ["Домашние животные", profile.pets.join(", ")],
  ];
  return rows.flatMap(([label, value]) => (value ? [{ label, value }] : []));
}
