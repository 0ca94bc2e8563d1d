import type { SupportThread, SupportTicketMessage } from "@/services/support/support-api";
import type { SupportTicketCategory, SupportTicketStatus } from "@/services/support/ticket-labels";

const HOUR_MS = 60 * 60 * 1000;

type Seed = {
  number: number;
  status: SupportTicketStatus;
  category: SupportTicketCategory;
  subject: string;
  hoursAgo: number;
  /** In turn from the member and from support. */
  texts: string[];
};

/** The latest news first. */
const ANNAS: Seed[] = [
  {
    number: 104,
    status: "waiting_user",
    category: "account",
    subject: "Не могу войти с планшета",
    hoursAgo: 6,
    texts: [
      "На телефоне всё открывается, а на планшете после пароля снова просит войти.",
      "Здравствуйте, Анна! Мы сбросили старые сеансы. Попробуйте войти ещё раз и напишите, получилось ли.",
    ],
  },
  {
    number: 107,
    status: "open",
    category: "technical",
    subject:
      "После обновления не слышно звук в аудиокнигах, если перед этим был видеозвонок, а наушники подключены по Bluetooth",
    hoursAgo: 30,
    texts: ["Слушаю книгу, мне звонят, после разговора книга идёт, а звука нет. Помогает только перезапуск."],
  },
  {
    number: 98,
    status: "in_progress",
    category: "partnership",
    subject: "Хотим вести кулинарный кружок на портале",
    hoursAgo: 50,
    texts: Array.from({ length: 50 }, (_, index) =>
      index % 2 === 0
        ? `Уточнение ${index / 2 + 1}: подготовила ещё один урок, посмотрите, пожалуйста.`
        : "Спасибо, посмотрели. Ждём следующий!",
    ),
  },
  {
    number: 71,
    status: "resolved",
    category: "billing",
    subject: "Подписка продлилась дважды",
    hoursAgo: 24 * 40,
    texts: ["В этом месяце списали два раза.", "Вернули лишний платёж, он придёт в течение трёх дней."],
  },
  {
    number: 12,
    status: "closed",
    category: "moderation",
    subject: "Спам в личных сообщениях",
    hoursAgo: 24 * 500,
    texts: ["Незнакомый человек шлёт рекламу.", "Мы заблокировали отправителя. Спасибо, что написали!"],
  },
];

export function seedTickets(): Map<string, SupportThread[]> {
  return new Map([["anna", ANNAS.map(ticketOf)]]);
}

function ticketOf({ number, status, category, subject, hoursAgo, texts }: Seed): SupportThread {
  const last = Date.now() - hoursAgo * HOUR_MS;
  const messages = texts.map((body, index): SupportTicketMessage => {
    const fromSupport = index % 2 === 1;
    return {
      id: `message-${number}-${index + 1}`,
      authorType: fromSupport ? "admin" : "user",
      authorName: fromSupport && index > 1 ? null : fromSupport ? "Светлана" : "Анна Соколова",
      body,
      createdAt: new Date(last - (texts.length - 1 - index) * 2 * HOUR_MS).toISOString(),
    };
  });
  return {
    id: `ticket-${number}`,
    number,
    subject,
    status,
    category,
    createdAt: messages[0]?.createdAt ?? new Date(last).toISOString(),
    lastMessageAt: new Date(last).toISOString(),
    firstResponseAt: messages[1]?.createdAt ?? null,
    messages,
  };
}
