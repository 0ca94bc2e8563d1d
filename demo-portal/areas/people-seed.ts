/*
 * Holds the hand-written part of the members' directory: what some members tell of themselves,
 * keyed by member id, and a set of contact requests dated back from now. Details are a constant
 * read whenever a card or profile is built, while requests are made anew at each call, because
 * answering one changes it in place. The request type comes from the module that imports this one;
 * as a type-only import it leaves no cycle at run time.
 */
import type { StoredContactRequest } from "./people";

import type { Person, PersonContacts } from "@/people/people-api";

import { DAY_MS } from "../members";

/**
 * Partial, so that a member can give a single messenger or link.
 */
type Contacts = {
  messengers?: Partial<NonNullable<PersonContacts["messengers"]>>;
  socialLinks?: Partial<NonNullable<PersonContacts["socialLinks"]>>;
};
/**
 * Whatever is left out gets its default when the profile is built: null for the ashram and offers,
 * "any" for the format, an empty list for languages and tags.
 */
type Details = Partial<Pick<Person, "headline" | "ashram" | "format" | "languages" | "offers">> & {
  /**
   * Plain names; the profile uses each as both id and label, so they shouldn't repeat within a
   * member.
   */
  tags?: string[];
  contacts?: Contacts;
  /** Whoever opens the card sees the contacts. */
  openToAll?: boolean;
};

/** What members tell of themselves in the directory, besides their profile. */
export const PERSON_DETAILS: Readonly<Record<string, Details>> = {
  anna: {
    headline: "Кулинарный кружок и киртаны в Москве",
    ashram: "grihastha",
    format: "offline",
    languages: ["Русский", "Английский"],
    offers: "Научу печь хлеб на закваске, поделюсь нотами",
    tags: ["Кулинария", "Киртан"],
    contacts: { messengers: { telegram: "@anna_hleb", phone: "+7 900 000-00-01" } },
  },
  ivan: {
    headline: "Играю на мриданге, чиню инструменты",
    ashram: "grihastha",
    format: "any",
    languages: ["Русский"],
    offers: "Перетяну барабан, настрою фисгармонию",
    tags: ["Музыка", "Ремонт инструментов"],
    contacts: {
      messengers: { telegram: "@ivan_mridanga", whatsapp: "+7 900 000-00-02" },
      socialLinks: { vk: "https://vk.com/example", website: "https://example.org" },
    },
  },
  maria: {
    headline: "Сад, травы и запасы на зиму",
    format: "online",
    languages: ["Русский", "Татарский"],
    tags: ["Огород"],
    contacts: { messengers: { telegram: "@masha_sad" } },
  },
  nadezhda: {
    ashram: "vanaprastha",
    languages: ["Русский"],
    offers: "Выслушаю, подскажу, с чего начать",
    contacts: {
      messengers: { phone: "+7 900 000-00-04" },
      socialLinks: { youtube: "https://example.org/nadya" },
    },
    openToAll: true,
  },
  alexandra: {
    headline:
      "Экскурсовод, переводчица и составительница самого подробного указателя святых мест от Вологды до Тривандрама",
    ashram: "brahmachari",
    format: "offline",
    languages: ["Русский", "Английский", "Хинди", "Санскрит", "Бенгальский", "Немецкий"],
    tags: ["Паломничества по труднодоступным святым местам", "Переводы", "Экскурсии"],
  },
};

/** Anna has requests in every state, in both directions. */
export function seedContactRequests(): StoredContactRequest[] {
  // The id is made of the two members, so one pair can have only one seeded request in each
  // direction. An answer comes half a day after the request: 8 days ago is answered 7.5 days ago.
  // Answered ones therefore need daysAgo of at least 0.5, or the answer would lie in the future.
  // Pending and cancelled ones have no answer date.
  const request = (
    from: string,
    to: string,
    status: StoredContactRequest["status"],
    daysAgo: number,
    message: string | null = null,
  ): StoredContactRequest => ({
    id: `contact-${from}-${to}`,
    fromId: from,
    toId: to,
    status,
    message,
    createdAt: new Date(Date.now() - daysAgo * DAY_MS).toISOString(),
    respondedAt:
      status === "accepted" || status === "declined"
        ? new Date(Date.now() - (daysAgo - 0.5) * DAY_MS).toISOString()
        : null,
  });
  // Keep daysAgo rising: the list is used as it stands, newest first, and isn't sorted later.
  // Anna's own latest is 1.4 days old, so none of hers counts towards today's limit.
  return [
    request(
      "alexandra",
      "anna",
      "pending",
      0.1,
      "Здравствуйте! Готовлю поездку в Москву, ищу, где остановиться.",
    ),
    request("member-8", "anna", "pending", 1.2),
    request("anna", "member-9", "pending", 1.4, "Вы печёте без дрожжей? Очень хочу научиться."),
    request("anna", "ivan", "accepted", 8, "Нужен мастер по барабанам"),
    request("nadezhda", "anna", "accepted", 12, "Давайте знакомиться!"),
    request("anna", "member-10", "declined", 15),
    request("member-11", "anna", "declined", 16, "Предлагаю заработок на дому"),
    request("anna", "member-12", "cancelled", 20),
    request("member-15", "anna", "cancelled", 25, "Добрый день"),
  ];
}
