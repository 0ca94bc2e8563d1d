import { UNION_INTEREST_OPTIONS, UNION_SKILL_CATEGORIES, UNION_VALUE_OPTIONS } from "../../labels";
import { ProfileSection } from "./profile-section";
import type { SectionProps } from "./profile-section-props";
import { ProfileTagField } from "./profile-tag-field";

/** What the member could share with others. */
export function ProfileInterestsSection({ autosave: { change }, profile: { draft } }: SectionProps) {
  return (
    <ProfileSection title="Интересы и навыки">
      <ProfileTagField
        label="Интересы"
        hint="Участвуют в расчёте совместимости."
        options={UNION_INTEREST_OPTIONS}
        selected={draft.interests}
        onChange={(interests) => change({ interests })}
        placeholder="Свой интерес"
      />
      <ProfileTagField
        label="Ценности"
        hint="Участвуют в расчёте совместимости."
        options={UNION_VALUE_OPTIONS}
        selected={draft.values}
        onChange={(values) => change({ values })}
        placeholder="Своя ценность"
      />
      <ProfileTagField
        label="Навыки"
        options={UNION_SKILL_CATEGORIES}
        selected={draft.skills}
        onChange={(skills) => change({ skills })}
        placeholder="Свой навык"
      />
    </ProfileSection>
  );
}
