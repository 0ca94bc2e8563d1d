/*
 * Lets the member set goals in one of two modes: ticks that share 100 evenly, or a percentage for
 * each goal. The owner keeps the weights and the sought gender; only the mode and the notice about
 * the last goal live here. Each change is worked out by a function of `../intentions` and goes
 * through `report`, which passes on the weights and then any gender that has to change with them.
 * An age that doesn't allow the family goal closes it, but one already set can still be lowered or
 * removed.
 */
import { useState } from "react";
import { StyleSheet, Text, View } from "react-native";

import { INTENTION_LABELS } from "../../labels";
import { INTENTION_TYPES, type IntentionType } from "../../records";
import { UnionButton } from "../../ui/union-button";
import {
  canChooseFamily,
  evenWeights,
  intentionSum,
  isEvenSplit,
  normalizeWeights,
  seeksGenderAfter,
  selectedTypes,
  stepWeight,
  toggleIntention,
  type IntentionWeights,
  type SoughtGender,
} from "../intentions";
import { FieldLabel } from "./field-label";
import { IntentionGender } from "./intention-gender";
import { WeightRow } from "./intention-weight-row";

import { CheckRow } from "@/shell/ui/check-row";
import { FieldNote } from "@/shell/ui/form-field";
import { InlineNotice } from "@/shell/ui/inline-notice";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

type Props = {
  /**
   * In the fine mode the sum may pass through values other than 100, and these are reported as
   * well.
   */
  weights: IntentionWeights;
  onChange: (weights: IntentionWeights) => void;
  /** Null while the account has no date of birth. */
  viewerAge: number | null;
  viewerGender: string | null;
  /**
   * Null means that no gender is singled out.
   */
  seeksGender: SoughtGender | null;
  /** Comes after `onChange` when a change of the goals brings it along. */
  onSeeksGenderChange: (gender: SoughtGender | null) => void;
};

/** What the member looks for: goals that are ticked and share evenly, or a share for each. */
export function IntentionEditor({
  weights,
  onChange,
  viewerAge,
  viewerGender,
  seeksGender,
  onSeeksGenderChange,
}: Props) {
  // The mode is raised during rendering, so React renders again before the ticks appear on screen.
  // The check of `fine` keeps this from repeating. It works one way: weights that become even
  // later don't close the fine mode by themselves.
  const [fine, setFine] = useState(false);
  // An even split is all that ticks can show.
  if (!fine && !isEvenSplit(weights)) setFine(true);
  // Set afresh by each press on a tick: true when the press was refused, false when it was
  // accepted.
  const [lastGoalKept, setLastGoalKept] = useState(false);
  const familyOpen = canChooseFamily(viewerAge);

  function report(next: IntentionWeights) {
    onChange(next);
    // `weights` are still the ones from before the change here, even after `onChange`, so old and
    // new can be compared. Undefined means that the gender stays as it is, while null is a real
    // answer that clears it; a plain truthiness check would lose the clearing.
    const gender = seeksGenderAfter(weights, next, seeksGender, viewerGender);
    if (gender !== undefined) onSeeksGenderChange(gender);
  }

  function toggle(type: IntentionType) {
    // Null comes back when the press would take away the last goal. Nothing is reported then, and
    // the notice appears instead.
    const next = toggleIntention(weights, type, viewerAge);
    setLastGoalKept(next === null);
    if (next !== null) report(next);
  }

  function switchFine(next: boolean) {
    // Turning the mode on changes no weights. Turning it off has to level them in the same step:
    // left at 40/35/25/0, they would raise the mode again on the next render, whereas 34/33/33/0
    // can be shown as ticks.
    setFine(next);
    if (!next) report(evenWeights(selectedTypes(weights), viewerAge));
  }

  return (
    <View style={styles.editor}>
      <FieldLabel
        label={
          fine ? "Что вы ищете? Распределите 100% между направлениями" : "Что вы ищете? Отметьте подходящее"
        }
      />
      <View style={styles.goals}>
        {INTENTION_TYPES.map((type) => {
          // Age closes the family goal alone; the others are open to everyone.
          const closed = type === "family" && !familyOpen;
          // A weight row gets `closed` and decides by itself what that blocks. A tick is blocked
          // only at zero. Both kinds take their value from the same `weights`, so switching the
          // mode needs no conversion here.
          return fine ? (
            <WeightRow
              key={type}
              type={type}
              value={weights[type]}
              closed={closed}
              onStep={(delta) => report(stepWeight(weights, type, delta))}
            />
          ) : (
            <CheckRow
              key={type}
              label={INTENTION_LABELS[type]}
              checked={weights[type] > 0}
              // One chosen earlier can still be taken off.
              disabled={closed && weights[type] === 0}
              onChange={() => toggle(type)}
            />
          );
        })}
      </View>
      {familyOpen ? null : (
        <FieldNote>
          {viewerAge === null
            ? "Цель «Создание семьи» откроется, когда вы укажете дату рождения в профиле, — так мы убедимся, что вам есть 18 лет."
            : "Цель «Создание семьи» доступна только с 18 лет."}
        </FieldNote>
      )}
      {lastGoalKept ? (
        <InlineNotice message="Оставьте хотя бы одну цель — без неё анкета не сохранится." tone="gold" />
      ) : null}
      {fine ? (
        <IntentionSum
          sum={intentionSum(weights)}
          onLevel={() => report(normalizeWeights(weights, viewerAge))}
        />
      ) : null}
      {weights.family > 0 ? (
        <IntentionGender viewerGender={viewerGender} value={seeksGender} onChange={onSeeksGenderChange} />
      ) : null}
      <View style={styles.mode}>
        <CheckRow
          label="Тонкая настройка: распределить 100% между целями"
          checked={fine}
          onChange={switchFine}
        />
        <FieldNote>При выключении проценты выровняются поровну между отмеченными целями.</FieldNote>
      </View>
    </View>
  );
}

function IntentionSum({ sum, onLevel }: { sum: number; onLevel: () => void }) {
  const { colors } = useTheme();
  // The button for levelling is offered only while the sum is off: 105 shows a warning and the
  // button, 100 the tick mark alone. The live region lets screen readers announce the new sum
  // after a step.
  const complete = sum === 100;
  return (
    <View style={styles.mode}>
      <Text
        accessibilityLiveRegion="polite"
        style={[styles.sum, { color: complete ? colors.success : colors.warning }]}
      >
        {complete ? "Сумма: 100% ✓" : `Сумма: ${sum}% — должна быть 100%`}
      </Text>
      {complete ? null : <UnionButton kind="secondary" label="Выровнять до 100%" onPress={onLevel} />}
    </View>
  );
}

const styles = StyleSheet.create({
  editor: { gap: 16 },
  goals: { gap: 8 },
  mode: { gap: 8 },
  sum: { fontFamily: fonts.bodySemiBold, fontSize: 15, lineHeight: 21 },
});
