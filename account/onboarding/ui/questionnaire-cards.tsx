import type { PropsWithChildren } from "react";
import { StyleSheet, Text, View } from "react-native";

import type { Gender, OnboardingValues, SelfIdentificationAnswers } from "../onboarding-model";
import { LineagePicker } from "./lineage-picker";

import { Card } from "@/shell/ui/card";
import { CheckRow } from "@/shell/ui/check-row";
import { OptionChips } from "@/shell/ui/option-chips";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

type Option<T> = { value: T; label: string };
type OnboardingQuestion<T> = { label: string; options: Option<T>[] };
type FlagKey = {
  [Key in keyof SelfIdentificationAnswers]: SelfIdentificationAnswers[Key] extends boolean ? Key : never;
}[keyof SelfIdentificationAnswers];
type FlagQuestion = { key: FlagKey; label: string };

const GENDER_OPTIONS: Option<Gender>[] = [
  { value: "male", label: "Мужской" },
  { value: "female", label: "Женский" },
];

const INTEREST_QUESTION: OnboardingQuestion<SelfIdentificationAnswers["interest"]> = {
  label: "Как бы вы описали свой интерес к самоосознанию?",
  options: [
    { value: "beginning", label: "Только начинаю интересоваться" },
    { value: "learning", label: "Изучаю основы и пробую применять" },
    { value: "deepening", label: "Углубляю регулярную практику" },
    { value: "devotional_service", label: "Живу практикой, служением и общиной" },
  ],
};

const PRACTICE_QUESTION: OnboardingQuestion<SelfIdentificationAnswers["regularPractice"]> = {
  label: "Есть ли у вас регулярная духовная практика?",
  options: [
    { value: "none", label: "Пока нет" },
    { value: "sometimes", label: "Иногда" },
    { value: "daily", label: "Ежедневно" },
    { value: "strict_daily", label: "Строго и ежедневно" },
  ],
};

const FOCUS_QUESTION: OnboardingQuestion<SelfIdentificationAnswers["currentFocus"]> = {
  label: "Что вам сейчас ближе всего?",
  options: [
    { value: "curiosity", label: "Понять, подходит ли мне этот путь" },
    { value: "basic_practice", label: "Освоить базовую практику" },
    { value: "deep_practice", label: "Углубить практику" },
    { value: "service_community", label: "Служение и жизнь в общине" },
  ],
};

const FLAG_QUESTIONS: FlagQuestion[] = [
  { key: "hasMentor", label: "Есть наставник" },
  { key: "hasCommunity", label: "Есть связь с общиной" },
  { key: "hasSpiritualName", label: "Есть духовное имя" },
  { key: "participatesInService", label: "Участвую в служении" },
  { key: "wantsRecommendations", label: "Хочу получать рекомендации по развитию" },
];

type CardProps = {
  values: OnboardingValues;
  onChange: (change: Partial<OnboardingValues>) => void;
  disabled: boolean;
};

export function AboutYouCard({ values, onChange, disabled }: CardProps) {
  const { colors } = useTheme();
  return (
    <QuestionCard
      title="Немного о вас"
      text="По полу работает подбор в Знакомствах и обращения в текстах портала. Этот ответ пропустить нельзя — без него вас не покажут никому."
    >
      <OptionChips
        label="Ваш пол"
        options={GENDER_OPTIONS}
        value={values.gender}
        onChange={(gender) => onChange({ gender })}
        disabled={disabled}
      />
      <Text style={[styles.footnote, { color: colors.text1 }]}>
        Имя и фотографию здесь не спрашиваем — они правятся на экране «Профиль», и он никуда не денется.
      </Text>
    </QuestionCard>
  );
}

export function YourPathCard({
  values,
  onChange,
  disabled,
  lineageAsked,
}: CardProps & { lineageAsked: boolean }) {
  const { colors } = useTheme();
  const { answers, lineage } = values;
  const answer = (change: Partial<SelfIdentificationAnswers>) =>
    onChange({ answers: { ...answers, ...change } });
  return (
    <QuestionCard
      title="Где вы на пути"
      text="Этап определяется системой по ответам. Это не ранг, а текущий этап пути — по нему портал подбирает сервисы и материалы. Анкету можно пройти заново в любой момент."
    >
      <OptionChips
        {...INTEREST_QUESTION}
        value={answers.interest}
        onChange={(interest) => answer({ interest })}
        disabled={disabled}
      />
      <OptionChips
        {...PRACTICE_QUESTION}
        value={answers.regularPractice}
        onChange={(regularPractice) => answer({ regularPractice })}
        disabled={disabled}
      />
      <OptionChips
        {...FOCUS_QUESTION}
        value={answers.currentFocus}
        onChange={(currentFocus) => answer({ currentFocus })}
        disabled={disabled}
      />
      <View style={styles.flags}>
        {FLAG_QUESTIONS.map(({ key, label }) => (
          <CheckRow
            key={key}
            label={label}
            checked={answers[key]}
            onChange={(checked) => answer({ [key]: checked })}
            disabled={disabled}
          />
        ))}
      </View>
      {lineageAsked ? (
        <View style={[styles.lineage, { borderTopColor: colors.glassBorder }]}>
          <LineagePicker
            value={lineage}
            onChange={(next) => onChange({ lineage: next })}
            disabled={disabled}
          />
        </View>
      ) : null}
    </QuestionCard>
  );
}

function QuestionCard({ title, text, children }: PropsWithChildren<{ title: string; text: string }>) {
  const { colors } = useTheme();
  return (
    <Card style={styles.card}>
      <View style={styles.intro}>
        <Text role="heading" style={[styles.title, { color: colors.text0 }]}>
          {title}
        </Text>
        <Text style={[styles.text, { color: colors.text1 }]}>{text}</Text>
      </View>
      {children}
    </Card>
  );
}

const styles = StyleSheet.create({
  card: { padding: 20, gap: 24 },
  intro: { gap: 8 },
  title: { fontFamily: fonts.displayBold, fontSize: 20, lineHeight: 28 },
  text: { fontFamily: fonts.body, fontSize: 16, lineHeight: 24 },
  footnote: { fontFamily: fonts.body, fontSize: 14, lineHeight: 21 },
  flags: { gap: 10 },
  lineage: { paddingTop: 24, borderTopWidth: 1 },
});
