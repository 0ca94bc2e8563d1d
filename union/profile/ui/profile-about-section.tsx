import {
  labelledOptions,
  UNION_CHILDREN_LABELS,
  UNION_DIET_LABELS,
  UNION_EDUCATION_LABELS,
  UNION_FAMILY_STATUS_OPTIONS,
  UNION_HOUSING_LABELS,
  UNION_INCOME_LABELS,
  UNION_PET_OPTIONS,
  UNION_PRINCIPLE_LABELS,
  UNION_SPIRITUAL_EDUCATION_LABELS,
} from "../../labels";
import {
  CHILDREN_STATUSES,
  DIETS,
  EDUCATIONS,
  HOUSINGS,
  INCOMES,
  PRINCIPLES,
  SPIRITUAL_EDUCATIONS,
} from "../../records";
import { listValue, MAX_HEIGHT_CM, MIN_HEIGHT_CM, parseBoundedNumber } from "../profile-draft";
import { ChoiceChips } from "./choice-chips";
import { MultiChips } from "./multi-chips";
import { PortalFieldRow } from "./portal-field-row";
import { NumberField, NumberRow, useNumberText } from "./profile-number-row";
import { ProfileSection } from "./profile-section";
import { errorOf, type SectionProps } from "./profile-section-props";
import { ProfileTagField } from "./profile-tag-field";

/** How the member lives. */
export function ProfileAboutSection({ autosave, profile: { draft }, error, onError }: SectionProps) {
  const { change } = autosave;
  const [height, setHeight] = useNumberText(draft.heightCm);
  const message = errorOf("height", error);

  const applyHeight = () => {
    const parsed = parseBoundedNumber(height, MIN_HEIGHT_CM, MAX_HEIGHT_CM);
    onError(parsed.ok ? null : { field: "height", message: `Рост: ${parsed.message}` });
    if (parsed.ok) change({ heightCm: parsed.value });
  };
  return (
    <ProfileSection title="О себе">
      <NumberRow
        label="Рост, см"
        hint={draft.heightCm ? `${draft.heightCm} см` : "Не указан"}
        message={message}
        onApply={applyHeight}
      >
        <NumberField
          label="Рост в сантиметрах"
          placeholder={`${MIN_HEIGHT_CM}–${MAX_HEIGHT_CM}`}
          value={height}
          saved={draft.heightCm}
          onChange={setHeight}
          onSubmit={applyHeight}
          invalid={message !== null}
        />
      </NumberRow>
      <ChoiceChips
        label="Семейный статус"
        options={UNION_FAMILY_STATUS_OPTIONS}
        value={draft.familyStatus ?? null}
        onChange={(familyStatus) => change({ familyStatus })}
      />
      <ChoiceChips
        label="Дети"
        options={labelledOptions(CHILDREN_STATUSES, UNION_CHILDREN_LABELS)}
        value={draft.childrenStatus}
        onChange={(childrenStatus) => change({ childrenStatus })}
      />
      <ChoiceChips
        label="Питание"
        options={labelledOptions(DIETS, UNION_DIET_LABELS)}
        value={draft.diet}
        onChange={(diet) => change({ diet })}
      />
      <MultiChips
        label="Регулирующие принципы"
        hint="Отметьте те, которым следуете. Пустой список означает «не указано»."
        options={labelledOptions(PRINCIPLES, UNION_PRINCIPLE_LABELS)}
        values={draft.regulativePrinciples}
        onChange={(regulativePrinciples) => change({ regulativePrinciples })}
      />
      <ChoiceChips
        label="Образование"
        options={labelledOptions(EDUCATIONS, UNION_EDUCATION_LABELS)}
        value={draft.education}
        onChange={(education) => change({ education })}
      />
      <ChoiceChips
        label="Духовное образование"
        options={labelledOptions(SPIRITUAL_EDUCATIONS, UNION_SPIRITUAL_EDUCATION_LABELS)}
        value={draft.spiritualEducation}
        onChange={(spiritualEducation) => change({ spiritualEducation })}
      />
      <ChoiceChips
        label="Жилищные условия"
        options={labelledOptions(HOUSINGS, UNION_HOUSING_LABELS)}
        value={draft.housing}
        onChange={(housing) => change({ housing })}
      />
      <ChoiceChips
        label="Материальная обеспеченность"
        hint="Поле необязательное: можно не указывать вовсе."
        options={labelledOptions(INCOMES, UNION_INCOME_LABELS)}
        value={draft.income}
        onChange={(income) => change({ income })}
      />
      <PortalFieldRow
        label="Знание языков"
        value={listValue(draft.languages)}
        empty="Не указаны — языки меняются в профиле на сайте"
      />
      <ProfileTagField
        label="Домашние животные"
        options={UNION_PET_OPTIONS}
        selected={draft.pets}
        onChange={(pets) => change({ pets })}
        placeholder="Свой вариант, например: кролик"
      />
    </ProfileSection>
  );
}
