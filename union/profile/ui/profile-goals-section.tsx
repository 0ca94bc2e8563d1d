import { intentionSum } from "../intentions";
import { ageRangeValue, parseAgeRange } from "../profile-draft";
import { IntentionEditor } from "./intention-editor";
import { NumberField, NumberRow, useNumberText } from "./profile-number-row";
import { ProfileSection } from "./profile-section";
import { errorOf, type SectionProps } from "./profile-section-props";

import { InlineNotice } from "@/shell/ui/inline-notice";

/** Whom the member looks for, and what for. */
export function ProfileGoalsSection({ autosave, profile, error, onError }: SectionProps) {
  const { account, draft, weights } = profile;
  const [from, setFrom] = useNumberText(draft.ageRangeMin);
  const [to, setTo] = useNumberText(draft.ageRangeMax);
  const message = errorOf("age", error);

  const applyAgeRange = () => {
    const range = parseAgeRange(from, to);
    onError(range.ok ? null : { field: "age", message: range.message });
    if (range.ok) autosave.change({ ageRangeMin: range.min, ageRangeMax: range.max });
  };
  const field = { onSubmit: applyAgeRange, invalid: message !== null };
  return (
    <ProfileSection title="Цель знакомства">
      <IntentionEditor
        weights={weights}
        onChange={autosave.changeWeights}
        viewerAge={account.age}
        viewerGender={account.gender}
        seeksGender={draft.familySeeksGender}
        onSeeksGenderChange={(familySeeksGender) => autosave.change({ familySeeksGender })}
      />
      {intentionSum(weights) === 100 ? null : (
        <InlineNotice
          message="Пока сумма приоритетов не равна 100, изменения ждут и не сохраняются."
          tone="gold"
        />
      )}
      <NumberRow
        label="Желаемый возраст партнёра"
        hint={ageRangeValue(draft.ageRangeMin, draft.ageRangeMax) ?? "Не указан — по желанию"}
        message={message}
        onApply={applyAgeRange}
      >
        <NumberField
          {...field}
          label="Возраст партнёра от"
          placeholder="от"
          value={from}
          saved={draft.ageRangeMin}
          onChange={setFrom}
        />
        <NumberField
          {...field}
          label="Возраст партнёра до"
          placeholder="до"
          value={to}
          saved={draft.ageRangeMax}
          onChange={setTo}
        />
      </NumberRow>
    </ProfileSection>
  );
}
