import type {
  CHILDREN_STATUSES,
  CompletenessKey,
  Criterion,
  DIETS,
  EDUCATIONS,
  HOUSINGS,
  INCOMES,
  IntentionType,
  PRINCIPLES,
  SPIRITUAL_EDUCATIONS,
  UnionDecision,
} from "./records";

export { AUDIENCE_STAGE_LABELS as STAGE_LABELS } from "@/contracts/audience-stages";

type Labels<Key extends string> = Readonly<Record<Key, string>>;
type LabelsOf<Keys extends readonly string[]> = Labels<Keys[number]>;

/** One choice of a list. */
export type LabelledOption<Value extends string = string> = { value: Value; label: string };

/** The coded values that a list offers, in its order. */
export function labelledOptions<Key extends string>(
  keys: readonly Key[],
  labels: Labels<Key>,
): LabelledOption<Key>[] {
  return keys.map((value) => ({ value, label: labels[value] }));
}

export const INTENTION_LABELS: Labels<IntentionType> = {
  family: "Создание семьи",
  business: "Бизнес и проекты",
  friendship: "Дружба по интересам",
  service: "Совместное служение",
};

export const CRITERION_LABELS: Labels<Criterion> = {
  intentions: "Цели знакомства",
  stage: "Духовный этап",
  lifestyle: "Образ жизни",
  interests: "Интересы",
  values: "Ценности",
  location: "Локация",
  format: "Формат общения",
};

export const DECISION_LABELS: Readonly<Record<UnionDecision, { full: string; short: string }>> = {
  like: { full: "Вы отправили запрос", short: "Запрос отправлен" },
  superlike: { full: "Вы отправили суперлайк", short: "Суперлайк" },
  pass: { full: "Вы пропускали эту анкету", short: "Пропущена" },
};

/** What a profile may still lack. */
export const UNION_FIELD_LABELS: Labels<CompletenessKey> = {
  photos: "Фото",
  about: "О себе",
  status: "Статус",
  intentions: "Цель знакомства",
  languages: "Знание языков",
  interests: "Интересы",
  values: "Ценности",
  skills: "Навыки",
  familyStatus: "Семейный статус",
  childrenStatus: "Дети",
  diet: "Питание",
  regulativePrinciples: "Регулирующие принципы",
  heightCm: "Рост",
  education: "Образование",
  spiritualEducation: "Духовное образование",
  housing: "Жилищные условия",
  income: "Материальная обеспеченность",
};

export const UNION_DIET_LABELS: LabelsOf<typeof DIETS> = {
  vegetarian: "вегетарианство",
  vegan: "веганство",
  prasadam_only: "только прасад",
  transitioning: "перехожу на вегетарианство",
  not_vegetarian: "не вегетарианец",
};

export const UNION_PRINCIPLE_LABELS: LabelsOf<typeof PRINCIPLES> = {
  no_meat: "не ем мясо, рыбу и яйца",
  no_intoxicants: "не употребляю интоксикации",
  no_gambling: "не играю в азартные игры",
  no_illicit_sex: "следую целомудрию",
};

export const UNION_CHILDREN_LABELS: LabelsOf<typeof CHILDREN_STATUSES> = {
  none_want: "нет, хочу",
  none_not_want: "нет, не хочу",
  none_undecided: "нет, пока не решил(а)",
  have_living_with: "есть, живут со мной",
  have_living_apart: "есть, живут отдельно",
};

export const UNION_EDUCATION_LABELS: LabelsOf<typeof EDUCATIONS> = {
  school: "среднее",
  vocational: "среднее специальное",
  incomplete_higher: "неоконченное высшее",
  higher: "высшее",
  academic_degree: "учёная степень",
};

export const UNION_SPIRITUAL_EDUCATION_LABELS: LabelsOf<typeof SPIRITUAL_EDUCATIONS> = {
  none: "пока не учился(ась)",
  temple_courses: "курсы при храме / бхакти-врикша",
  bhakti_shastri: "Бхакти-шастри",
  bhakti_vaibhava: "Бхакти-вайбхава",
  bhakti_vedanta: "Бхакти-веданта",
  other: "другое",
};

export const UNION_HOUSING_LABELS: LabelsOf<typeof HOUSINGS> = {
  own_place: "своё жильё",
  rent: "снимаю",
  with_parents: "с родителями",
  with_relatives: "с родственниками",
  community: "в общине преданных",
  temple_ashram: "при храме / в ашраме",
};

export const UNION_INCOME_LABELS: LabelsOf<typeof INCOMES> = {
  basic_needs_hard: "на основное не всегда хватает",
  basic_needs: "хватает на основное",
  basic_and_rest: "хватает на основное и отдых",
  comfortable: "могу позволить многое",
  prefer_not_say: "предпочитаю не указывать",
};

/** What follows is kept by the portal as its text. */
function spelledOut(...texts: string[]): readonly LabelledOption[] {
  return texts.map((text) => ({ value: text, label: text }));
}

export const UNION_FAMILY_STATUS_OPTIONS = spelledOut(
  "свободен / свободна",
  "в отношениях",
  "женат / замужем",
  "разведен / разведена",
  "вдовец / вдова",
  "монах / монахиня",
  "предпочитаю не указывать",
);

export const UNION_INTEREST_OPTIONS = spelledOut(
  "философия",
  "йога",
  "медитация",
  "киртан",
  "ведическая культура",
  "здоровый образ жизни",
  "путешествия",
  "семья",
  "служение",
  "бизнес",
  "образование",
  "психология",
  "аюрведа",
  "экология",
  "творчество",
  "музыка",
  "чтение",
  "паломничества",
  "ретриты",
);

export const UNION_VALUE_OPTIONS = spelledOut(
  "духовное развитие",
  "честность",
  "служение",
  "семья",
  "верность",
  "простота",
  "ответственность",
  "доброта",
  "чистота",
  "уважение",
  "совместная практика",
  "община",
  "осознанность",
  "забота о людях",
  "развитие проектов",
);

export const UNION_PET_OPTIONS = spelledOut(
  "кошка",
  "собака",
  "корова",
  "птицы",
  "другие питомцы",
  "нет питомцев",
  "хочу завести",
);

export const UNION_SKILL_CATEGORIES = [
  {
    title: "IT / цифровые",
    options: spelledOut(
      "программирование",
      "дизайн",
      "маркетинг",
      "SMM",
      "видео / монтаж",
      "копирайтинг",
      "управление проектами",
    ),
  },
  {
    title: "Образование",
    options: spelledOut("преподавание", "наставничество", "организация курсов", "переводы"),
  },
  {
    title: "Служение / проекты",
    options: spelledOut(
      "организация мероприятий",
      "волонтёрство",
      "кухня / прасад",
      "музыка / киртан",
      "администрирование",
      "фандрайзинг",
    ),
  },
  {
    title: "Быт / ремесло",
    options: spelledOut("строительство", "ремонт", "кулинария", "сад / ферма", "медицина / здоровье"),
  },
] as const;
