/*
 * Holds the demo portal's members in memory, together with who knows whom and who has blocked
 * whom. reset fills it with the named seed members and a run of numbered ones, and add also
 * registers a portrait with Files. What is stored is kept apart from what is shown: ref and record
 * work out display name, photo address and deletion date at each call. Acquaintance holds both
 * ways, while a block has a direction and only areApart looks at both sides.
 */
import { numbersFrom, pick, portrait } from "./media/pictures";
import type { Files } from "./server/files";

import type { Gender } from "@/account/onboarding/onboarding-model";
import type { ProfileRecord } from "@/account/profile/profile-api";
import type { UserRef } from "@/chat/records";
import { type AudienceStage, type LineageId, resolveDisplayName } from "@/contracts/catalogue";

export type GeoPlace = {
  city: string;
  country?: string | null;
  lat: number;
  lon: number;
  displayName?: string | null;
};

/** A member's own record, as GET /users/me gives it. */
export type MemberRecord = ProfileRecord & {
  email: string;
  displayName: string | null;
  gender: Gender | null;
  spiritualStage: AudienceStage | null;
  lineage: LineageId | null;
  age: number | null;
  homeLocation: GeoPlace | null;
  pendingDeletionAt: string | null;
  deletionEligibleAt: string | null;
};

/**
 * Leaves out the three fields that can be derived, so they can't drift from their sources; record
 * puts them back.
 */
export type StoredMember = Omit<MemberRecord, "displayName" | "avatarUrl" | "deletionEligibleAt"> & {
  /** The file of the photo. */
  avatar: string | null;
  lastSeenAt: number | null;
  /** Always online, and answers what is written to them. */
  answersAlone: boolean;
  /** What signing in as this member shows; null keeps them off the sign-in page. */
  purpose: string | null;
};

const DELETION_DAYS = 14;
export const DAY_MS = 24 * 60 * 60 * 1000;

export class Members {
  /**
   * A Map keeps the order of adding, so all() lists the seed members before the numbered ones.
   */
  private members = new Map<string, StoredMember>();
  /** Pairs of members who write to each other without asking first. */
  private acquaintances = new Set<string>();
  /** Whom each member has blocked. */
  private blocked = new Map<string, Set<string>>();

  constructor(private readonly files: Files) {}

  reset(extra: number): void {
    // Relations refer to members by id and the seed uses the same ids each time, so old ones would
    // cling to the new members if they stayed.
    this.acquaintances = new Set();
    this.blocked = new Map();
    this.members = new Map();
    for (const member of seedMembers()) this.add(member);
    // 34 are there in any case: with extra 0 they run from member-1 to member-34. The seeded
    // communities name member-1 and member-2 as owners.
    for (let number = 1; number <= 34 + extra; number += 1) this.add(fillMember(number));
  }

  add(member: StoredMember): void {
    // A known id replaces the member but keeps its place in the order.
    this.members.set(member.id, member);
    if (member.avatar) {
      // The portrait is handed over as a function, not as finished bytes. Only "female" gives long
      // hair; a gender of null gets the short kind.
      this.files.seed(member.avatar, "image/png", () => portrait(member.id, member.gender === "female"));
    }
  }

  all(): StoredMember[] {
    return [...this.members.values()];
  }

  find(id: string): StoredMember | null {
    return this.members.get(id) ?? null;
  }

  get(id: string): StoredMember {
    const member = this.members.get(id);
    // For ids that must exist. ref goes through here and so throws on an unknown id, where find
    // would give null.
    if (!member) throw new Error(`No member ${id}`);
    return member;
  }

  findByEmail(email: string): StoredMember | null {
    // Case doesn't matter, and spaces around the given address are dropped.
    return this.all().find((member) => member.email.toLowerCase() === email.trim().toLowerCase()) ?? null;
  }

  /** The member that a mini-app's launch text names by id or e-mail. */
  findByLaunchText(text: string): StoredMember | null {
    // Splits at everything but letters, digits and @ . _ -, so that addresses and ids such as
    // member-12 stay whole: "start=anna" gives the words start and anna.
    const words = new Set(text.toLowerCase().split(/[^\p{L}\d@._-]+/u));
    // If the text names several, the order of members decides, not that of the text: "ivan anna"
    // finds anna, who is seeded first.
    return this.all().find((member) => words.has(member.id) || words.has(member.email)) ?? null;
  }

  ref(id: string): UserRef {
    const member = this.get(id);
    return { id, name: resolveDisplayName(member), avatarUrl: this.avatarUrl(member) };
  }

  acquaint(one: string, other: string): void {
    this.acquaintances.add(pairOf(one, other));
  }

  areAcquainted(one: string, other: string): boolean {
    return this.acquaintances.has(pairOf(one, other));
  }

  block(blockerId: string, userId: string): void {
    // A Set keeps the order of insertion and drops repeats, so rebuilding it with the new id in
    // front keeps the latest first. Blocking c when the list is b, c gives c, b; a plain add would
    // leave c last.
    this.blocked.set(blockerId, new Set([userId, ...this.blockedBy(blockerId)]));
  }

  unblock(blockerId: string, userId: string): void {
    // Takes back just this member's own block; if the other has blocked too, areApart stays true.
    this.blocked.get(blockerId)?.delete(userId);
  }

  /** The latest first. */
  blockedBy(blockerId: string): string[] {
    // A copy, so callers may sort or cut it without touching the stored set; empty for a member
    // who has blocked nobody.
    return [...(this.blocked.get(blockerId) ?? [])];
  }

  /** Whichever of the two did it, they don't see each other. */
  areApart(one: string, other: string): boolean {
    return Boolean(this.blocked.get(one)?.has(other) || this.blocked.get(other)?.has(one));
  }

  avatarUrl(member: StoredMember): string | null {
    return member.avatar ? this.files.url(member.avatar) : null;
  }

  record(member: StoredMember): MemberRecord {
    // Named one by one instead of spreading the member, which keeps avatar, lastSeenAt,
    // answersAlone and purpose out of the answer.
    const { id, email, name, spiritualName, gender, spiritualStage, lineage, statusLine, about, age } =
      member;
    return {
      id,
      email,
      name,
      spiritualName,
      displayName: resolveDisplayName(member),
      avatarUrl: this.avatarUrl(member),
      gender,
      spiritualStage,
      lineage,
      statusLine,
      about,
      age,
      homeLocation: member.homeLocation,
      ...deletionOf(member),
    };
  }
}

/** What the administration has made sure of. */
export function verificationOf({ spiritualStage, avatar, age }: StoredMember) {
  // Nothing is stored for this; it follows from the member's fields. The photo counts from an age
  // above 40: anna at 42 with a photo has it, while 40 itself, no age or no photo doesn't.
  return {
    isVerifiedDevotee: spiritualStage === "devotee",
    isPhotoVerified: avatar !== null && age !== null && age > 40,
  };
}

function pairOf(one: string, other: string): string {
  // Sorted, so both orders give one key: ivan and anna make "anna ivan" either way. The space
  // separates them clearly as long as ids contain none.
  return [one, other].sort().join(" ");
}

export function deletionOf(member: StoredMember) {
  const { pendingDeletionAt } = member;
  // Counts 14 days from the request: vera, who asked three days before the seeding, can be deleted
  // eleven days after it. Without a request both dates are null.
  const eligible = pendingDeletionAt === null ? null : Date.parse(pendingDeletionAt) + DELETION_DAYS * DAY_MS;
  return {
    pendingDeletionAt,
    deletionEligibleAt: eligible === null ? null : new Date(eligible).toISOString(),
  };
}

const MOSCOW = { city: "Москва", country: "Россия", lat: 55.7558, lon: 37.6173 };
const PETERSBURG = { city: "Санкт-Петербург", country: "Россия", lat: 59.9386, lon: 30.3141 };
const KAZAN = { city: "Казань", country: "Россия", lat: 55.7963, lon: 49.1088 };

/**
 * Fills in whatever the caller leaves out. The given fields are spread last and win even when
 * null, which is how tihon ends up without a photo. As the default gender is "female", the men in
 * the seed have to name theirs.
 */
export function member(id: string, fields: Partial<StoredMember> & { name: string }): StoredMember {
  return {
    id,
    email: `${id}@talinkora.test`,
    spiritualName: null,
    avatar: `avatar-${id}.png`,
    gender: "female",
    spiritualStage: "practitioner",
    lineage: null,
    statusLine: null,
    about: null,
    age: 35,
    homeLocation: null,
    pendingDeletionAt: null,
    lastSeenAt: null,
    answersAlone: false,
    purpose: null,
    ...fields,
  };
}

function seedMembers(): StoredMember[] {
  // Times are set relative to the moment of seeding, so ivan was last seen 40 minutes before each
  // reset, whenever that is.
  const now = Date.now();
  return [
    member("anna", {
      name: "Анна Соколова",
      spiritualName: "Анна Мадхави",
      spiritualStage: "devotee",
      lineage: "iskcon",
      statusLine: "Пеку хлеб и собираю киртан по субботам",
      about: "Живу в Москве, веду кулинарный кружок и помогаю новичкам общины. Пишите, если вы рядом.",
      age: 42,
      homeLocation: MOSCOW,
      purpose: "Всё заполнено: беседы, уведомления, запросы",
    }),
    member("ivan", {
      name: "Иван Петров",
      gender: "male",
      spiritualStage: "yogi",
      statusLine: "На связи по вечерам",
      age: 51,
      homeLocation: PETERSBURG,
      lastSeenAt: now - 40 * 60 * 1000,
      purpose: "Собеседник для второго окна",
    }),
    member("maria", {
      name: "Мария Орлова",
      age: 29,
      homeLocation: KAZAN,
      lastSeenAt: now - 3 * 60 * 60 * 1000,
      purpose: "Собеседница для третьего окна",
    }),
    member("nadezhda", {
      name: "Надежда Белова",
      statusLine: "Всегда рада поговорить",
      age: 63,
      homeLocation: MOSCOW,
      answersAlone: true,
      purpose: "Когда в неё никто не вошёл, сама отвечает на сообщения и звонки",
    }),
    member("oleg", {
      name: "Олег Новиков",
      gender: null,
      spiritualStage: null,
      age: null,
      purpose: "Новичок: начинает с анкеты",
    }),
    member("tihon", {
      name: "Тихон Лесной",
      gender: "male",
      spiritualStage: "seeker",
      avatar: null,
      purpose: "Без фото, общин, бесед и контактов",
    }),
    member("dasha", {
      name: "Даша Ким",
      age: 17,
      spiritualStage: "seeker",
      homeLocation: KAZAN,
      purpose: "Ей 17 лет",
    }),
    member("pavel", {
      name: "Павел Зимин",
      gender: "male",
      age: null,
      homeLocation: MOSCOW,
      purpose: "Дата рождения не указана",
    }),
    member("vera", {
      name: "Вера Мороз",
      pendingDeletionAt: new Date(now - 3 * DAY_MS).toISOString(),
      purpose: "Попросила удалить аккаунт",
    }),
    member("artem", {
      name: "Артём Громов",
      email: "telegram-artem@placeholder.talinkora.test",
      gender: "male",
      purpose: "Входит только через Telegram, почта не указана",
    }),
    member("yan", { name: "Ян", gender: "male", purpose: "Имя из двух букв" }),
    member("alexandra", {
      name: "Александра-Екатерина Константиновна Преображенская-Благовещенская-Рождественская",
      purpose: "Имя из 80 знаков",
    }),
    member("yosef", { name: "יוסף כהן", gender: "male", purpose: "Имя справа налево" }),
    member("olga", { name: "<b>Ольга</b> 🌸", avatar: null, purpose: "Разметка и эмодзи в имени" }),
  ];
}

/**
 * The keys are the gender values themselves, since fillMember looks the list up by them.
 */
const FIRST_NAMES = {
  female: ["Елена", "Татьяна", "Людмила", "Светлана", "Ирина", "Галина", "Юлия", "Ксения", "Полина", "Нина"],
  male: ["Сергей", "Алексей", "Дмитрий", "Николай", "Виктор", "Михаил", "Роман", "Антон", "Глеб", "Фёдор"],
};
const LAST_NAMES = ["Кузнецов", "Смирнов", "Волков", "Лебедев", "Егоров", "Никитин", "Макаров", "Журавлёв"];

/** One of the many who fill groups and lists. */
function fillMember(number: number): StoredMember {
  // Seeded by the number, so member-7 has the same name, photo and age after each reset, however
  // many extra members there are. Only lastSeenAt moves along with the clock.
  const next = numbersFrom(`member ${number}`);
  const gender = next() < 0.5 ? "female" : "male";
  // The list holds masculine forms, and each becomes feminine with an added "а": Кузнецов,
  // Кузнецова. A surname that changes otherwise wouldn't fit in it.
  const lastName = pick(LAST_NAMES, next()) + (gender === "female" ? "а" : "");
  // The fields take their numbers in the order written here, so a new one that calls next()
  // belongs at the end, or it alters those after it. Ages run from 20 to 74, and about three in
  // ten have no photo.
  return member(`member-${number}`, {
    name: `${pick(FIRST_NAMES[gender], next())} ${lastName}`,
    gender,
    avatar: next() < 0.3 ? null : `avatar-member-${number}.png`,
    age: 20 + Math.floor(next() * 55),
    homeLocation: pick([MOSCOW, PETERSBURG, KAZAN], next()),
    lastSeenAt: Date.now() - Math.floor(next() * 20 * DAY_MS),
  });
}
