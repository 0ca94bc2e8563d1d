/**
 * Holds the fixed choices for motivation materials: speaker folders, feeds, report reasons, and
 * the voices, models and default prompt for generation. It is plain data without logic. The lists
 * are declared as const, so their ids stay literal types from which unions such as MotivationVoice
 * can be derived.
 */
export const MOTIVATION_SPEAKER_FOLDERS = [
  { id: "world_wisdom", label: "Мудрость мира" },
  { id: "vedas", label: "Веды" },
] as const;

export const MOTIVATION_CATEGORY_FEEDS = ["both", "art", "cards"] as const;

export const MOTIVATION_REPORT_REASONS = [
  { value: "spam", label: "Реклама или спам" },
  { value: "offensive", label: "Оскорбление или вражда" },
  { value: "wrong_source", label: "Неверный источник цитаты" },
  { value: "other", label: "Другое" },
] as const;

// Generation: the portal maps these voices and models to those of the services it uses at the time.

export const MOTIVATION_VOICES = [
  "female-1",
  "female-2",
  "female-3",
  "female-4",
  "female-5",
  "female-6",
  "female-7",
  "female-8",
  "female-9",
  "female-10",
  "female-11",
  "male-1",
  "male-2",
  "male-3",
  "male-4",
  "male-5",
  "male-6",
  "male-7",
  "male-8",
  "male-9",
  "male-10",
] as const;
/**
 * Derived from the list, so a voice added or removed there changes the type with it.
 */
export type MotivationVoice = (typeof MOTIVATION_VOICES)[number];

/**
 * Only ten of the 21 voices have a label, the first five of each kind. Partial permits the gaps,
 * so code that shows "female-6" has to cope with no label, while a key that is no voice fails to
 * compile.
 */
export const MOTIVATION_VOICE_LABELS = {
  "female-1": "Женский, спокойный",
  "female-2": "Женский, мягкий",
  "female-3": "Женский, звонкий",
  "female-4": "Женский, дружелюбный",
  "female-5": "Женский, тёплый",
  "male-1": "Мужской, тёплый",
  "male-2": "Мужской, молодой",
  "male-3": "Мужской, глубокий",
  "male-4": "Мужской, уверенный",
  "male-5": "Мужской, зрелый",
} as const satisfies Partial<Record<MotivationVoice, string>>;

export const DEFAULT_MOTIVATION_VIDEO_PROMPT =
  "Bring the picture to life with gentle, natural motion while the camera stays almost still.";

export interface MotivationModel {
  readonly id: string;
  /** On price and quality. */
  readonly note: string;
}

/**
 * satisfies checks each entry but keeps its literal id; annotating the constant as readonly
 * MotivationModel[] would widen the ids to string.
 */
export const MOTIVATION_VIDEO_MODELS = [
  { id: "video-economy", note: "Недорого, хорошее качество" },
  { id: "video-smooth", note: "Средняя цена, плавное движение" },
  { id: "video-standard", note: "Средняя цена, высокое качество" },
  { id: "video-best", note: "Дорого, лучшее качество" },
] as const satisfies readonly MotivationModel[];

export const MOTIVATION_VOICE_MODELS = [
  { id: "voice-fast", note: "Недорого, самый быстрый" },
  { id: "voice-economy", note: "Недорого, хорошее качество" },
  { id: "voice-standard", note: "Дороже, ровное и чистое звучание" },
  { id: "voice-best", note: "Дороже, самое живое чтение" },
] as const satisfies readonly MotivationModel[];

export const MOTIVATION_IMAGE_MODELS = [
  { id: "image-standard", note: "Недорого, хорошее качество" },
] as const satisfies readonly MotivationModel[];

/**
 * The ids of each model list carry their own prefix, here "music-", so ids from the four lists
 * don't collide.
 */
export const MOTIVATION_MUSIC_MODELS = [
  { id: "music-economy", note: "Недорого, простые мелодии" },
  { id: "music-calm", note: "Недорого, спокойный фон" },
  { id: "music-standard", note: "Средняя цена, хорошее качество" },
  { id: "music-best", note: "Дороже, лучшее качество" },
] as const satisfies readonly MotivationModel[];
