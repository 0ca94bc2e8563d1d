/*
 * Builds the conversations the demo portal starts with: a news channel, groups, conferences,
 * direct dialogues and message requests, plus bulk data for measurements. Each builder opens a
 * Draft, says its messages from oldest to newest and in most cases closes with readUpTo, which
 * sets everybody's read mark from the messages said so far. Later adjustments for one member go
 * through setMine, after readUpTo where they touch the read mark. Times are given as an age
 * relative to now, so the data looks fresh at each start. Helpers at the end make the attachments
 * and register their files.
 */
import type { ChatAttachment } from "@/chat/records";
import { CHAT_REACTION_EMOJIS } from "@/contracts/catalogue";

import { landscape } from "../../media/pictures";
import { tune } from "../../media/sound";
import { DAY_MS } from "../../members";
import type { Portal, Seed } from "../../portal";
import type { Files } from "../../server/files";
import { conferenceUrl, SEEDED_TOKENS } from "../conferences/seeded-links";
import { groupCallCard } from "../group-calls/call-card";
import {
  type Membership,
  newConversation,
  newMembership,
  type StoredConversation,
  type StoredMessage,
} from "./conversation-store";
import { ADVERTS, DIALOGUES, LONG_TEXT, NEWS } from "./seed-texts";
import { EMPTY_ATTACHMENT } from "./uploads";

const MINUTE_MS = 60 * 1000;
const HOUR_MS = 60 * MINUTE_MS;

type Line = Partial<Omit<StoredMessage, "reactions">> & { reactions?: [userId: string, emoji: string][] };

/** A conversation as it is being written, from the oldest message on. */
class Draft {
  /**
   * Time of the latest message in milliseconds. Zero means none yet, so the first message takes
   * the age it was given.
   */
  private lastAt = 0;

  constructor(readonly conversation: StoredConversation) {}

  say(authorId: string, agoMs: number, body: string, line: Line = {}): StoredMessage {
    const { messages, id } = this.conversation;
    // Keeps times strictly increasing even if ages repeat or come out of order: two messages said
    // with the same age end up at least 1 ms apart. Paging compares createdAt strictly and expects
    // stored order to be time order, so equal times could make a page skip a message.
    this.lastAt = Math.max(Date.now() - agoMs, this.lastAt + 1);
    // Ids count from 1 within the conversation, as in festival-1, festival-2. The extras overwrite
    // the defaults, and reactions come after them because the pairs must not replace the Map.
    // Without pairs the Map is empty.
    const message: StoredMessage = {
      id: `${id}-${messages.length + 1}`,
      authorId,
      body,
      createdAt: new Date(this.lastAt).toISOString(),
      attachments: [],
      replyToId: null,
      editedAt: null,
      deletedAt: null,
      forwardedFrom: null,
      ...line,
      reactions: new Map(line.reactions),
    };
    messages.push(message);
    return message;
  }

  /** Everyone has read all but the newest `unread` messages. */
  readUpTo(unread: Record<string, number> = {}): StoredConversation {
    const { members, messages } = this.conversation;
    for (const [userId, member] of members) {
      // With 2 unread the mark is the time of the third message from the end, at(-3). If there are
      // no messages, or as many unread as messages, at finds nothing and the empty mark means
      // nothing was read. Messages said after this call would count as unread for everyone.
      member.lastReadAt = messages.at(-1 - (unread[userId] ?? 0))?.createdAt ?? "";
    }
    return this.conversation;
  }
}

function draft(
  id: string,
  kind: StoredConversation["kind"],
  memberIds: string[],
  more: Partial<StoredConversation> = {},
): Draft {
  // The first id in the list becomes the owner, so the order of memberIds matters. A direct
  // conversation has no owner.
  const owner = kind === "direct" ? null : memberIds[0];
  const joinedAt = new Date(Date.now() - 60 * DAY_MS).toISOString();
  const members = memberIds.map((userId): [string, Membership] => [
    userId,
    { ...newMembership(userId === owner ? "owner" : "member"), joinedAt },
  ]);
  // The fixed id replaces the one from newConversation, so that message ids and the lookups by id
  // below are predictable. Fields in more come last and win; a title not given there stays empty.
  return new Draft({ ...newConversation(kind, "", new Map(members)), id, ...more });
}

export function seedConversations({ files, members, communities }: Portal, seed: Seed): StoredConversation[] {
  if (seed.kind === "empty") return [];
  const everyone = members.all().map(({ id }) => id);
  const many = everyone.filter((id) => id.startsWith("member-"));
  // A request from someone with an avatar, with member-1 as the fallback.
  const stranger = many.find((id) => members.get(id).avatar !== null) ?? "member-1";
  // No avatar and no community are the two signs the request list marks as low trust, so this
  // person shows that case. If nobody fits, the request is left out further down.
  const faceless = many.find((id) => members.get(id).avatar === null && communities.of(id).length === 0);
  // One member is kept out of the news channel on purpose of the filter by id; everyone else on
  // the portal is in it.
  const conversations = [
    news(everyone.filter((id) => id !== "tihon")),
    festival(files),
    samples(files),
    flea(many),
    kirtan(many),
    ...smallGroups(many),
    ...conferences(),
    ...directs(files),
    request(stranger, "Здравствуйте! Хлеб по вашему рецепту удался. Можно задать пару вопросов?"),
    ...(faceless === undefined
      ? []
      : [request(faceless, "Привет! Есть выгодное предложение, ответьте срочно")]),
    request("dasha", "", [picture(files, "request", 900, 1200)]),
  ];
  // Bulk data depends on the seed's numbers: seed.members adds that many dialogues with Anna, and
  // seed.messages above zero adds one long room.
  const extra = Array.from({ length: seed.members }, (_, index) => acquaintance(many, index, seed.members));
  return [...conversations, ...extra, ...(seed.messages > 0 ? [longRoom(seed.messages)] : [])];
}

function news(memberIds: string[]): StoredConversation {
  const channel = draft("news", "channel", memberIds, {
    title: "Новости Talinkora",
    official: true,
    visibility: "public",
    description: "Что нового на портале",
  });
  // The draft made the first member owner. Resetting everyone to member leaves the channel with
  // nobody who passes the owner and admin checks, so it can't be renamed or deleted through the
  // routes.
  for (const member of channel.conversation.members.values()) member.role = "member";
  // Posts are three days apart and the last is two days old: with 4 texts the ages are 11, 8, 5
  // and 2 days.
  NEWS.forEach((text, index) => channel.say("nadezhda", (NEWS.length - index) * 3 * DAY_MS - DAY_MS, text));
  return channel.readUpTo({ anna: 1 });
}

/** A room of several pages over two weeks. */
function festival(files: Files): StoredConversation {
  const room = draft("festival", "group", ["anna", "ivan", "maria", "nadezhda", "member-1", "member-2"], {
    title: "Подготовка к фестивалю",
    description: "Летний фестиваль в парке: кто, что и когда",
    avatar: files.seed("room-festival.png", "image/png", () => landscape("festival", 240, 240)),
    communityId: "lotus",
  });
  // Anna is listed twice, so she gets about twice as many turns as each of the others.
  const authors = ["ivan", "anna", "maria", "anna", "nadezhda", "member-1", "member-2"];
  const lines = [...DIALOGUES, ...DIALOGUES].flat();
  const perDay = 11;
  // Starts at 9:00 local time as many days back as the lines need at 11 a day, so the last of
  // these days is yesterday. 25 lines take 3 days and start three days ago.
  const firstDay = new Date().setHours(9, 0, 0, 0) - Math.ceil(lines.length / perDay) * DAY_MS;
  lines.forEach((text, index) => {
    const sentAt =
      firstDay +
      Math.floor(index / perDay) * DAY_MS +
      (index % perDay) * 50 * MINUTE_MS +
      ((index * 7) % 40) * MINUTE_MS;
    // A fixed formula instead of chance gives the same speakers at each start. The added index / 5
    // shifts the pattern every five lines so that it doesn't simply repeat.
    const author = authors[(index * 3 + Math.floor(index / 5)) % authors.length] ?? "ivan";
    // say wants an age, so the moment worked out above is turned back into a distance from now.
    room.say(author, Date.now() - sentAt, text);
  });
  room.say("maria", 5 * HOUR_MS, "Вот место, о котором я говорила. Сцену можно поставить у воды.", {
    attachments: [picture(files, "park", 1200, 800)],
    reactions: [
      ["anna", "😍"],
      ["ivan", "👍"],
    ],
  });
  // The returned message is kept for its id, which the next line needs for its reply.
  const question = room.say("ivan", 4 * HOUR_MS, "Красиво! А розетки там есть?");
  room.say("maria", 3.9 * HOUR_MS, "Есть две, у беседки. Удлинитель я привезу.", { replyToId: question.id });
  room.say("ivan", 55 * MINUTE_MS, "Тогда в субботу в десять встречаемся у главного входа 🌸");
  // Anna's two unread messages are the answer about the sockets and the meeting time; her mark
  // stands on Ivan's question.
  const conversation = room.readUpTo({ anna: 2 });
  setMine(conversation, "anna", { pinned: true });
  // Anna is already the owner as the first member, so the room has all three roles.
  setMine(conversation, "ivan", { role: "admin" });
  return conversation;
}

/** One message of every sort. */
function samples(files: Files): StoredConversation {
  const room = draft("samples", "group", ["anna", "ivan", "maria", "member-5"], {
    title: "Образцы сообщений",
  });
  let ago = 30 * HOUR_MS;
  // The age shrinks by 20 minutes before each message, so the first is 29 h 40 min old and the
  // order of the calls is the order in the room. The start leaves space for 89 messages before the
  // age would reach zero.
  const say = (authorId: string, body: string, line?: Line) =>
    room.say(authorId, (ago -= 20 * MINUTE_MS), body, line);
  // The kind also serves as attachment id, source service and source id: a story gets
  // attachment-story and story-1. A second card of the same kind would therefore repeat the ids
  // unless more overrides them.
  const card = (kind: string, title: string, subtitle: string | null, more: Partial<ChatAttachment> = {}) =>
    attachment(kind, kind, { title, subtitle, sourceService: kind, sourceId: `${kind}-1`, ...more });

  const text = say("ivan", LONG_TEXT);
  say("anna", "Всё по делу, спасибо", { replyToId: text.id });
  say(
    "maria",
    "Расписание лежит на https://example.com/raspisanie?den=1, а карта здесь: https://example.com/karta",
  );
  const links = Object.values(SEEDED_TOKENS).map(conferenceUrl);
  say("ivan", `Приглашения в конференции, действуют не все:\n${links.join("\n")}`);
  say("ivan", "🙏🌸🔥");
  say("maria", "Начинаем в 18:30", { editedAt: new Date().toISOString() });
  // Looks as the delete route leaves a message: empty text and a deletedAt. The reply after it
  // points at a message that is gone.
  const deleted = say("ivan", "", { deletedAt: new Date().toISOString() });
  say("anna", "Жаль, не успела прочитать", { replyToId: deleted.id });
  say("maria", "Дорогу осилит идущий", { forwardedFrom: "Канал «Мысль дня»" });
  const voice = say("ivan", "", { attachments: [recording(files, "ivan", 12)] });
  say("anna", "Слышно отлично", { replyToId: voice.id });
  say("anna", "", { attachments: [recording(files, "anna", 4)] });
  say("maria", "Вид из окна", { attachments: [picture(files, "window", 800, 1200)] });
  // Ten pictures of mixed shape: numbers 0, 3, 6 and 9 are upright, 900 by 1200, the other six lie
  // flat at 1200 by 800.
  say("maria", "Все фото с прогулки", {
    attachments: Array.from({ length: 10 }, (_, index) =>
      picture(files, `walk-${index}`, index % 3 === 0 ? 900 : 1200, index % 3 === 0 ? 1200 : 800),
    ),
  });
  // The same file twice, the second time with an unknown size.
  say("ivan", "Список покупок", { attachments: [textFile(files), textFile(files, { sizeBytes: null })] });
  // One reaction for each emoji in the catalogue, each from a different person, because the Map
  // keeps one per member. From the fourth on, the authors are member-3, member-4 and so forth.
  say("maria", "Как вам такое?", {
    reactions: CHAT_REACTION_EMOJIS.map((emoji, index) => [
      ["anna", "ivan", "maria"][index] ?? `member-${index}`,
      emoji,
    ]),
  });
  say("ivan", "", { attachments: [card("story", "Паломничество в горы", "История, 5 минут чтения")] });
  say("ivan", "", { attachments: [card("notice", "Отдам швейную машинку", "Москва, самовывоз")] });
  say("maria", "", {
    attachments: [
      card("listing", "Топлёное масло, 500 г", "650 ₽", {
        previewUrl: picture(files, "butter", 600, 600).url,
      }),
    ],
  });
  say("ivan", "", { attachments: [card("contact", "Надежда Белова", "Москва")] });
  say("anna", "", {
    attachments: [card("assistant", "Чем заменить яйца в тесте?", "Бананом, льном или нутовой мукой")],
  });
  say("maria", "", { attachments: [card("work", "Афиша фестиваля", "В работе")] });
  say("ivan", "", { attachments: [card("vacancy", "Повар в ашрам", "Казань, с проживанием")] });
  say("ivan", "", { attachments: [card("stay", "Комната у метро «Сокол»", "До трёх ночей")] });
  say("maria", "", {
    attachments: [card("moment", "Рассвет", null, { previewUrl: picture(files, "moment", 600, 900).url })],
  });
  say("maria", "", {
    attachments: [card("hologram", "Вложение нового вида", "Приложение его ещё не знает")],
  });
  // The subtitle is written by hand and has to agree with the seconds: 12 × 60 + 34 = 754.
  const end = { durationSec: 754, subtitle: "12 мин 34 с · 3 участника" };
  say("ivan", "", { attachments: [groupCallCard("group-call-ended", end)] });
  say("member-5", "", { attachments: [groupCallCard("group-call-live")] });
  return room.readUpTo();
}

/** Muted by Anna, who hasn't looked in for long. */
function flea(many: string[]): StoredConversation {
  const room = draft("flea", "group", ["maria", "anna", ...many.slice(0, 9)], {
    title: "Барахолка",
    visibility: "public",
  });
  // Ages run from 131 × 50 minutes, about four and a half days, down to 100 minutes. The authors
  // rotate through the same nine people who were put in the room above.
  for (let index = 0; index < 130; index += 1) {
    room.say(
      many[index % 9] ?? "maria",
      (131 - index) * 50 * MINUTE_MS,
      ADVERTS[index % ADVERTS.length] ?? "",
    );
  }
  // 120 of 130 unread puts Anna's mark on the tenth message, so her unread part is longer than two
  // pages of 50.
  const conversation = room.readUpTo({ anna: 120 });
  setMine(conversation, "anna", { muted: true });
  return conversation;
}

/** 21 members. */
function kirtan(many: string[]): StoredConversation {
  // Four named people and 17 of the many; the count holds as long as many has at least 17 entries.
  const room = draft("kirtan", "group", ["ivan", "anna", "maria", "nadezhda", ...many.slice(0, 17)], {
    title: "Киртан по субботам",
    visibility: "public",
    communityId: "lotus",
  });
  room.say("ivan", 3 * DAY_MS, "В эту субботу играем на открытом воздухе, если не будет дождя");
  room.say("member-3", 2 * DAY_MS, "Привезу караталы и плед");
  room.say("anna", 2 * DAY_MS - HOUR_MS, "А я испеку печенье");
  room.say("member-1", 70 * MINUTE_MS, "", { attachments: [groupCallCard("group-call-screen")] });
  return room.readUpTo();
}

function smallGroups(many: string[]): StoredConversation[] {
  // Ivan is first and so owns the channel, while Anna and Maria are plain members.
  const lotus = draft("lotus-news", "channel", ["ivan", "anna", "maria"], {
    title: "Лотос: объявления",
    visibility: "public",
    communityId: "lotus",
    description: "Объявления общины",
  });
  lotus.say("ivan", 26 * HOUR_MS, "Воскресная программа начнётся в 16:00. Просим прийти без опоздания.");

  const garden = draft("garden", "group", ["maria", ...many.slice(3, 8)], {
    title: "Огородники",
    visibility: "public",
    communityId: "tulasi",
  });
  garden.say("maria", 5 * DAY_MS, "Делимся семенами до конца недели");
  const recipes = draft("recipes", "channel", ["maria", ...many.slice(0, 12)], {
    title: "Рецепты без лука и чеснока",
    visibility: "public",
    communityId: "tulasi",
  });
  recipes.say(
    "maria",
    2 * DAY_MS,
    "Сабджи из кабачков: обжарьте кумин, добавьте кабачки и томаты, тушите 15 минут",
  );

  const morning = draft("morning", "group", ["ivan", "anna", "maria", ...many.slice(8, 12)], {
    title: "Утренняя практика",
  });
  morning.say("ivan", 6 * DAY_MS, "Собираемся в шесть, первые десять минут в тишине");
  morning.say("member-9", 80 * MINUTE_MS, "", { attachments: [groupCallCard("group-call-full")] });

  // Nothing is said here, so this is the group with no messages, and its read marks stay empty.
  const reading = draft("reading", "group", ["anna", "maria"], { title: "Чтение вслух" });
  // Read marks are set for all five at once, after the last message has been said.
  return [lotus, garden, recipes, morning, reading].map((room) => room.readUpTo());
}

/** Anna is in some of them, the others she can enter by their links. */
function conferences(): StoredConversation[] {
  // Conferences are stored as ordinary groups with the isConference flag, and the first person
  // listed is the owner.
  const open = (id: string, title: string, memberIds: string[]) =>
    draft(id, "group", memberIds, { title, isConference: true });
  const thursday = open("thursday", "Встреча по четвергам", ["anna", "ivan", "nadezhda"]);
  thursday.say("nadezhda", 4 * DAY_MS, "Ссылка та же, заходите за пять минут");
  const evening = open("evening", "Вечерние беседы", ["member-13", "member-14"]);
  evening.say("member-13", 30 * MINUTE_MS, "", { attachments: [groupCallCard("group-call-conference")] });
  // Another empty room, this time a conference, and Anna isn't in it.
  const duty = open("duty", "Дежурные по кухне", ["member-15", "member-16", "member-17", "member-18"]);
  const planning = open("planning", "Планы на лето", ["anna", "member-19"]);
  planning.say("anna", 20 * DAY_MS, "Все в сборе, закрываю вход");
  // Here Ivan is the owner and Anna a plain member, whereas Anna owns the two other conferences
  // she is in.
  const letters = open("letters", "Разбор писем", ["ivan", "anna"]);
  letters.say("ivan", 21 * DAY_MS, "Письма разобраны, спасибо!");
  return [thursday, evening, duty, planning, letters].map((room) => room.readUpTo());
}

/**
 * Makes the dialogues between two people. No titles are given, so the stored ones are empty. All
 * are marked as read, except that Ivan's latest message stays unread for Anna.
 */
function directs(files: Files): StoredConversation[] {
  const ivan = draft("anna-ivan", "direct", ["anna", "ivan"]);
  ivan.say("anna", 27 * HOUR_MS, "Иван, вы завтра будете в храме?");
  ivan.say("ivan", 26.5 * HOUR_MS, "Да, после обеда. Что-то передать?");
  ivan.say("anna", 26 * HOUR_MS, "Если не трудно, захватите книги со второй полки 🙏");
  ivan.say("ivan", 25 * HOUR_MS, "", { attachments: [recording(files, "books", 7)] });
  ivan.say("ivan", 20 * MINUTE_MS, "Принёс книги, о которых говорили. Где встретимся?");

  const maria = draft("anna-maria", "direct", ["anna", "maria"]);
  maria.say("maria", 3 * DAY_MS, "Рецепт нашёлся! Пишу сюда, чтобы не потерять.");
  maria.say("maria", 3 * DAY_MS - MINUTE_MS, "Стакан гороха, ложка куркумы, имбирь и немного терпения");
  maria.say("anna", 2.9 * DAY_MS, "Терпения у меня как раз полстакана 😄");

  // A dialogue without Anna, visible when the portal is used as Ivan or Maria.
  const both = draft("ivan-maria", "direct", ["ivan", "maria"]);
  both.say("ivan", 8 * HOUR_MS, "Мария, колонки проверил — работают");
  both.say("maria", 7 * HOUR_MS, "Отлично, одной заботой меньше");

  const nadezhda = draft("anna-nadezhda", "direct", ["anna", "nadezhda"]);
  nadezhda.say("anna", 2 * HOUR_MS, "Надежда, как ваши цветы?");
  nadezhda.say("nadezhda", 1.9 * HOUR_MS, "Расцвели! Приходите смотреть. И пишите, я всегда рядом.");

  const far = draft("anna-member-4", "direct", ["anna", "member-4"]);
  far.say("member-4", 40 * DAY_MS, "Уезжаю в горы, связи не будет. Берегите себя!");

  // Four short dialogues aged 5, 8, 11 and 14 days, each with a single message from the other
  // person.
  const others = ["alexandra", "yosef", "olga", "yan"].map((id, index) => {
    const room = draft(`anna-${id}`, "direct", ["anna", id]);
    room.say(id, (5 + index * 3) * DAY_MS, id === "yosef" ? "שלום! Рад знакомству" : "Будем знакомы!");
    return room;
  });
  // An opened dialogue in which nobody has written yet.
  const silent = draft("anna-artem", "direct", ["anna", "artem"]);
  return [...[ivan, maria, both, nadezhda, far, ...others, silent].map((room) => room.readUpTo())].map(
    (conversation) => (conversation.id === "anna-ivan" ? withUnread(conversation, "anna") : conversation),
  );
}

/**
 * Moves one member's mark back to the last message but one, leaving exactly one unread. It has to
 * run after readUpTo, which would overwrite the mark.
 */
function withUnread(conversation: StoredConversation, userId: string): StoredConversation {
  setMine(conversation, userId, { lastReadAt: conversation.messages.at(-2)?.createdAt ?? "" });
  return conversation;
}

/**
 * Builds a pending request to Anna from one sender, with an id made from the sender's, so a sender
 * can have one seeded request. readUpTo isn't called, so the memberships keep the read mark they
 * were created with.
 */
function request(fromId: string, body: string, attachments: ChatAttachment[] = []): StoredConversation {
  const room = draft(`request-${fromId}`, "direct", [fromId, "anna"]);
  room.conversation.request = { fromId, status: "pending" };
  // The age is derived from the length of the id and lies between 1 and 30 hours: for dasha, 5 ×
  // 17 = 85, 85 % 30 = 25, plus 1 makes 26 hours.
  room.say(fromId, ((fromId.length * 17) % 30) * HOUR_MS + HOUR_MS, body, { attachments });
  return room.conversation;
}

/** One of the many who chat with Anna in a measurement. */
function acquaintance(many: string[], index: number, count: number): StoredConversation {
  // Takes people from the end of the list: with 250 in many and a count of 200, index 0 gives
  // many[50] and index 199 the last one. The count is expected not to exceed the length of many.
  const id = many[many.length - count + index] ?? "ivan";
  const room = draft(`anna-${id}`, "direct", ["anna", id]);
  room.say("anna", (index + 2) * HOUR_MS, "Добрый день! Вы придёте на встречу?");
  room.say(id, (index + 1) * HOUR_MS, DIALOGUES[index % DIALOGUES.length]?.[0] ?? "Да");
  // In every fifth dialogue the reply is unread for Anna, so 200 dialogues give 40 unread ones.
  // Higher indexes are older by an hour each.
  return room.readUpTo({ anna: index % 5 === 0 ? 1 : 0 });
}

/** For measurements: texts from one word to several lines, one a minute. */
function longRoom(count: number): StoredConversation {
  const room = draft("long-room", "group", ["anna", "ivan", "maria"], { title: "Длинная беседа" });
  const lines = DIALOGUES.flat();
  for (let index = 0; index < count; index += 1) {
    // Stepping by 7 mixes the lines in a repeatable way, and the remainder wraps round when count
    // is larger than the number of lines.
    const text = lines[(index * 7) % lines.length] ?? "";
    // The remainders run 0, 2, 1, so the speakers take turns as Anna, Maria, Ivan.
    const author = ["anna", "ivan", "maria"][(index * 5) % 3] ?? "ivan";
    // Messages 1, 10, 19 and so on are the long text. The others carry their number in brackets,
    // which makes gaps or repeats visible while scrolling. The last message is one minute old.
    room.say(author, (count - index) * MINUTE_MS, index % 9 === 0 ? LONG_TEXT : `${text} (${index + 1})`);
  }
  return room.readUpTo();
}

/**
 * Changes the stored membership in place. For someone who isn't in the conversation it silently
 * does nothing.
 */
function setMine(conversation: StoredConversation, userId: string, change: Partial<Membership>): void {
  const member = conversation.members.get(userId);
  if (member) Object.assign(member, change);
}

/**
 * Fills the fields that aren't given from EMPTY_ATTACHMENT, so callers name just what differs.
 * Values in more win over the id and kind set here.
 */
function attachment(id: string, kind: string, more: Partial<ChatAttachment>): ChatAttachment {
  return { ...EMPTY_ATTACHMENT, id: `attachment-${id}`, kind, ...more };
}

/**
 * Registers a drawn picture under a key made from its name and returns it as an attachment. The
 * name also goes to landscape, so pictures meant to differ need different names.
 */
function picture(files: Files, name: string, width: number, height: number): ChatAttachment {
  const key = files.seed(`picture-${name}.png`, "image/png", () => landscape(name, width, height));
  const url = files.url(key);
  // The preview is the full picture itself, and the size is a fixed figure, not measured from the
  // drawn file.
  return attachment(key, "image", {
    url,
    previewUrl: url,
    mimeType: "image/png",
    sizeBytes: 18_000,
    width,
    height,
  });
}

function recording(files: Files, name: string, durationSec: number): ChatAttachment {
  // The tune is made right away, not inside the callback as pictures are, because the attachment
  // needs its waveform and its real byte count.
  const { bytes, waveform } = tune(name, durationSec);
  const key = files.seed(`voice-${name}.wav`, "audio/wav", () => bytes);
  const url = files.url(key);
  return attachment(key, "voice", {
    url,
    mimeType: "audio/wav",
    sizeBytes: bytes.length,
    durationSec,
    waveform,
  });
}

function textFile(files: Files, more: Partial<ChatAttachment> = {}): ChatAttachment {
  // A Buffer's length counts UTF-8 bytes, so for this Cyrillic text it is larger than the number
  // of characters.
  const bytes = Buffer.from("Рис — 5 кг\nНут — 3 кг\nТопинамбур — 2 кг\n");
  const title = "Список покупок на фестиваль.txt";
  const url = files.url(files.seed("shopping.txt", "text/plain", () => bytes, title));
  // The variant without a size gets its own id, because both are attached to the same message and
  // must be told apart. They share one file.
  const id = more.sizeBytes === null ? "shopping-2" : "shopping";
  return attachment(id, "file", { url, title, mimeType: "text/plain", sizeBytes: bytes.length, ...more });
}
