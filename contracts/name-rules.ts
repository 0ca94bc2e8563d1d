import { NAME_MAX_LENGTH } from "./profile";

/** The least number of letters; marks and signs don't count. */
export const NAME_MIN_LENGTH = 2;

const LINK_OR_CONTACT = [
  /https?:\/\//,
  /www\./,
  /\S@\S+\.\S/, // an e-mail address
  /t\.me\//,
  /@[A-Za-z0-9_]{3}/, // a messenger handle
];
const VOWEL = /[аеёиоуыэюяaeiouyАЕЁИОУЫЭЮЯAEIOUY]/;
const FOREIGN_CHARACTER = /[^\p{L}\p{M}\s'’.-]/u;

/** The first rule that the name breaks, as a sentence that begins with the label; null for a good name. */
export function findNameError(value: string, label = "Имя"): string | null {
  const fault = findNameFault(value.trim());
  return fault && `${label} ${fault}`;
}

function findNameFault(name: string): string | null {
  if (!name) return "не может быть пустым";
  if (name.length > NAME_MAX_LENGTH) return `не длиннее ${NAME_MAX_LENGTH} символов`;
  if (LINK_OR_CONTACT.some((pattern) => pattern.test(name))) return "— это имя, а не ссылка или контакт";
  if (FOREIGN_CHARACTER.test(name)) return "состоит из букв, пробелов и дефисов — без цифр и символов";
  const letters = countLetters(name);
  if (letters === 0) return "должно содержать буквы";
  if (letters < NAME_MIN_LENGTH) return `не короче ${NAME_MIN_LENGTH} букв`;
  return null;
}

function countLetters(text: string): number {
  return text.match(/\p{L}/gu)?.length ?? 0;
}

/** Soft hints for a name that passed the rules above. */
export function collectNameWarnings(value: string): string[] {
  const name = value.trim();
  if (findNameError(name)) return [];

  const words = name.split(/\s+/);
  const hasCapital = /\p{Lu}/u.test(name);
  const hasSmall = /\p{Ll}/u.test(name);
  const hints: [applies: boolean, hint: string][] = [
    [
      countLetters(name) >= 4 && hasCapital && !hasSmall,
      "Имя набрано заглавными буквами — обычно пишут как в паспорте.",
    ],
    [hasSmall && !hasCapital, "Имя обычно пишут с заглавной буквы."],
    [words.length > 4, "Похоже на фразу, а не на имя — здесь ждут только имя."],
    [
      words.some((word) => /\p{Script=Cyrillic}/u.test(word) && /\p{Script=Latin}/u.test(word)),
      "В одном слове смешаны кириллица и латиница — так получается случайно.",
    ],
    [/(\p{L})\1\1/u.test(name), "Буква повторяется три раза подряд — возможно, опечатка."],
    [
      words.some((word) => countLetters(word) >= 3 && !VOWEL.test(word)),
      "В слове нет гласных — похоже на набор символов.",
    ],
  ];
  return hints.filter(([applies]) => applies).map(([, hint]) => hint);
}
