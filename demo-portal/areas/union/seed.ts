/*
 * Fills the portal with demo data for matchmaking: newcomers, profiles, galleries, and the
 * requests and decisions between members. The order matters: newcomers join the members first, so
 * that the loop over everyone gives them profiles and galleries too, and the connections come
 * last. Made-up values are drawn from streams of numbers opened with a text key for the person and
 * the purpose. Each draw takes the next number, so adding, dropping or moving a next() call
 * changes the values after it in the same stream. Times are counted back from the moment of
 * seeding.
 */
import {
  CHILDREN_STATUSES,
  DIETS,
  EDUCATIONS,
  HOUSINGS,
  INCOMES,
  INTENTION_TYPES,
  PRINCIPLES,
  SPIRITUAL_EDUCATIONS,
  type UnionIntention,
} from "@/union/records";
import {
  UNION_FAMILY_STATUS_OPTIONS,
  UNION_INTEREST_OPTIONS,
  UNION_PET_OPTIONS,
  UNION_SKILL_CATEGORIES,
  UNION_VALUE_OPTIONS,
} from "@/union/labels";
import { AUDIENCE_STAGES } from "@/contracts/catalogue";

import { memberPhoto } from "../../media/member-photos";
import { numbersFrom, pick } from "../../media/pictures";
import { DAY_MS, member, type StoredMember } from "../../members";
import type { Portal } from "../../portal";
import { PERSON_DETAILS } from "../people-seed";
import { placeOf } from "../places";
import { newConnection } from "./connections";
import { ABOUTS, NEWCOMERS, STATUSES } from "./seed-people";
import { newProfile, type StoredConnection, type StoredProfile, type UnionStore } from "./union-store";

const MIB = 1024 * 1024;
const PHOTO_WIDTH = 390;
const THUMBNAIL_WIDTH = 150;

/** These have made no profile yet. */
const OUTSIDERS = ["oleg", "tihon", "artem", "vera"];
/**
 * Each set adds up to 100, as the profile route demands of a saved one. The calls work above the
 * definition of goals because function declarations are hoisted.
 */
const GOALS: UnionIntention[][] = [
  goals({ friendship: 60, service: 40 }),
  goals({ family: 50, friendship: 30, service: 20 }),
  goals({ family: 25, business: 25, friendship: 25, service: 25 }),
  goals({ business: 70, friendship: 30 }),
  goals({ family: 70, friendship: 30 }),
  goals({ service: 100 }),
  goals({ friendship: 50, service: 30, business: 20 }),
  goals({ family: 100 }),
];

/**
 * The match is tied to the start of the label, so a paired one such as "вдовец / вдова" is found
 * by its first word. These are the statuses that members with a family goal get.
 */
const UNATTACHED = UNION_FAMILY_STATUS_OPTIONS.filter(({ value }) =>
  /^(свободен|разведен|вдовец)/.test(value),
);

/** The members' own profiles, each for a case of its own; what isn't given is made up. */
const PROFILES: Record<string, Partial<StoredProfile>> = {
  anna: {
    familyStatus: "вдовец / вдова",
    intentions: goals({ business: 20, friendship: 50, service: 30 }),
    interests: ["киртан", "творчество", "путешествия", "здоровый образ жизни", "хлеб на закваске"],
    values: ["доброта", "служение", "община"],
    skills: ["кулинария", "кухня / прасад", "музыка / киртан"],
    pets: ["кошка"],
    heightCm: 168,
    diet: "vegetarian",
    regulativePrinciples: [...PRINCIPLES],
    childrenStatus: "have_living_apart",
    education: "higher",
    spiritualEducation: "bhakti_shastri",
    housing: "own_place",
    income: "basic_and_rest",
    format: "any",
  },
  // Half filled.
  maria: { ...newProfile(), intentions: goals({ friendship: 100 }), interests: ["экология"] },
  // Both had the family goal before it asked for an age.
  dasha: { ...newProfile(), intentions: goals({ family: 50, friendship: 50 }) },
  pavel: { ...newProfile(), intentions: goals({ family: 100 }), familySeeksGender: "female" },
  nadezhda: { intentions: goals({ friendship: 70, service: 30 }), contactMode: "requests" },
  // Whoever isn't verified gets a refusal.
  "member-4": { requestsFromVerifiedOnly: true },
  // Hears of mutual likes only.
  "member-6": { contactMode: "mutual_only" },
  "member-7": { isActive: false },
};

export function seedUnion(portal: Portal, store: UnionStore): void {
  const { members } = portal;
  // The ids follow the position in NEWCOMERS, and seedConnections names some of them by number. A
  // row put in the middle would hand those requests to other people, so new rows belong at the
  // end.
  NEWCOMERS.forEach(([name, gender, age, city, statusLine, about], index) => {
    const next = numbersFrom(name);
    const id = `seeker-${index + 1}`;
    // The stage, avatar and last visit are drawn in this order. Squaring the draw moves visits
    // towards the present: 0.5 gives 5 days ago instead of 10.
    members.add(
      member(id, {
        name,
        gender,
        age,
        statusLine,
        about,
        homeLocation: city === null ? null : placeOf(city),
        spiritualStage: pick(AUDIENCE_STAGES, next()),
        avatar: next() < 0.2 ? null : `avatar-${id}.png`,
        lastSeenAt: next() < 0.1 ? null : Date.now() - Math.floor(next() ** 2 * 20 * DAY_MS),
      }),
    );
  });
  for (const person of members.all()) {
    // Outsiders stay members but get neither profile nor gallery, so the store answers null and an
    // empty list for them.
    if (OUTSIDERS.includes(person.id)) continue;
    // Only these get made-up texts; the others keep those they were added with.
    if (person.id.startsWith("member-")) introduce(person);
    store.profiles.set(person.id, profileOf(person));
    seedGallery(portal, store, person);
  }
  seedConnections(portal, store);
  // The boost ends 25 minutes after seeding.
  store.boostedUntil.set("ivan", Date.now() + 25 * 60_000);
}

/**
 * Writes to the member itself, where profileOf in the store reads the two texts from. A draw that
 * misses leaves the text as it was. The key of its own keeps these draws apart from those of the
 * profile.
 */
function introduce(person: StoredMember): void {
  const next = numbersFrom(`words ${person.id}`);
  if (next() < 0.8) person.statusLine = pick(STATUSES, next());
  if (next() < 0.6) person.about = pick(ABOUTS, next());
}

function profileOf({ id, gender, age }: StoredMember): StoredProfile {
  const next = numbersFrom(`union ${id}`);
  // Draws from none up to the given most, and repeats fall away, so fewer may come out. With a
  // most of 9, a draw of 0.5 makes 5 picks.
  const some = (options: readonly { value: string }[], most: number) => {
    const count = Math.floor(next() * (most + 1));
    return [...new Set(Array.from({ length: count }, () => pick(options, next()).value))];
  };
  // A draw below 0.25 leaves the field empty; otherwise a second draw picks the value.
  const orNone = <Value>(values: readonly Value[]) => (next() < 0.25 ? null : pick(values, next()));
  // Given goals are looked up here already, not just in the spread at the end, because the
  // partner's gender, the age range and the family status depend on them.
  const intentions = PROFILES[id]?.intentions ?? pick(GOALS, next());
  const seeksFamily = intentions.some(({ type }) => type === "family");
  // Defaults come first, drawn values over them, and what PROFILES gives wins. An entry that
  // spreads newProfile() therefore wipes the drawn values, which keeps Maria's profile half
  // filled. The age range reaches 12 years both ways but not below 18: at 25 it is 18 to 37, at 40
  // it is 28 to 52.
  return {
    ...newProfile(),
    intentions,
    familySeeksGender: seeksFamily ? (gender === "male" ? "female" : "male") : null,
    ageRangeMin: seeksFamily && age !== null ? Math.max(18, age - 12) : null,
    ageRangeMax: seeksFamily && age !== null ? age + 12 : null,
    familyStatus: orNone(seeksFamily ? UNATTACHED : UNION_FAMILY_STATUS_OPTIONS)?.value ?? null,
    format: pick(["any", "any", "online", "offline"], next()),
    relocationReady: next() < 0.3,
    languages: PERSON_DETAILS[id]?.languages ?? (next() < 0.5 ? ["Русский"] : ["Русский", "Английский"]),
    interests: some(UNION_INTEREST_OPTIONS, 9),
    values: some(UNION_VALUE_OPTIONS, 6),
    skills: some(
      UNION_SKILL_CATEGORIES.flatMap(({ options }) => options),
      5,
    ),
    pets: some(UNION_PET_OPTIONS.slice(0, 4), 2),
    heightCm: next() < 0.3 ? null : 152 + Math.floor(next() * 42),
    diet: orNone(DIETS),
    regulativePrinciples: PRINCIPLES.filter(() => next() < 0.7),
    childrenStatus: orNone(CHILDREN_STATUSES),
    education: orNone(EDUCATIONS),
    spiritualEducation: orNone(SPIRITUAL_EDUCATIONS),
    housing: orNone(HOUSINGS),
    income: orNone(INCOMES),
    privacy: {
      photo: next() < 0.06 ? "after_match" : "everyone",
      age: next() < 0.08 ? "hidden" : "everyone",
      city: next() < 0.08 ? "after_match" : "everyone",
      contacts: pick(["after_match", "after_match", "everyone", "hidden"], next()),
    },
    ...PROFILES[id],
  };
}

/**
 * The result follows the order of INTENTION_TYPES, however the weights were written. A type
 * without a weight is left out, not listed with 0.
 */
function goals(weights: Partial<Record<UnionIntention["type"], number>>): UnionIntention[] {
  return INTENTION_TYPES.flatMap((type) => {
    const weight = weights[type];
    return weight === undefined ? [] : [{ type, weight }];
  });
}

/** Anna hides one of hers, Alexandra's gallery is full. */
function seedGallery({ files }: Portal, store: UnionStore, { id, gender }: StoredMember): void {
  const next = numbersFrom(`gallery ${id}`);
  const counts: Record<string, number> = {
    anna: 4,
    ivan: 3,
    nadezhda: 2,
    alexandra: 10,
    maria: 0,
    dasha: 0,
    yan: 1,
    olga: 0,
  };
  // A count of 0 is kept, since ?? gives way only to a missing entry. Everyone else gets up to
  // five photos.
  const count = counts[id] ?? Math.floor(next() * 6);
  const person = { key: id, longHair: gender === "female" };
  // The small picture has the same number as the large one but a file name of its own, so the two
  // don't collide.
  const draw = (number: number, name: string, width: number) =>
    files.seed(`union-${id}-${name}.png`, "image/png", () => memberPhoto(person, number, width));
  // Anna's third photo is the hidden one. Ten photos of 10 MiB bring Alexandra to the quota of 100
  // MiB exactly. The fifth photo of a gallery has no thumbnail, which gives the null case some
  // data. Other photos weigh between 1 and 4 MiB.
  store.galleries.set(
    id,
    Array.from({ length: count }, (_, index) => ({
      id: `photo-${id}-${index + 1}`,
      file: draw(index + 1, `${index + 1}`, PHOTO_WIDTH),
      thumbnail: index === 4 ? null : draw(index + 1, `${index + 1}-small`, THUMBNAIL_WIDTH),
      isPublic: id !== "anna" || index !== 2,
      sizeBytes: id === "alexandra" ? 10 * MIB : Math.round((1 + 3 * next()) * MIB),
    })),
  );
}

/** Anna has requests in every state, in both directions; Ivan, Maria and Nadezhda are new to her. */
function seedConnections({ members }: Portal, store: UnionStore): void {
  // Stores a request together with the decisions it implies, so that the two tell the same story.
  const connect = (
    fromId: string,
    toId: string,
    status: StoredConnection["status"],
    daysAgo: number,
    fields: Partial<StoredConnection> = {},
  ) => {
    const at = (days: number) => new Date(Date.now() - days * DAY_MS).toISOString();
    const isAnswered = status === "accepted" || status === "declined";
    // An answer falls after 30 percent of the time since the request: one made 9 days ago was
    // answered 6.3 days ago.
    const respondedAt = isAnswered ? at(daysAgo * 0.7) : null;
    const id = `union-${fromId}-${toId}`;
    store.connect(
      newConnection(fromId, toId, { id, status, createdAt: at(daysAgo), respondedAt, ...fields }),
    );
    // A cancelled request leaves its sender undecided about the other.
    if (status !== "cancelled")
      store.decisions.of(fromId).set(toId, fields.isSuperlike ? "superlike" : "like");
    // The receiver has a decision only after answering; a pending request leaves theirs open.
    if (isAnswered) store.decisions.of(toId).set(fromId, status === "accepted" ? "like" : "pass");
    if (status === "accepted") members.acquaint(fromId, toId);
  };
  // Days may be fractions: 0.02 is about half an hour ago.
  connect("seeker-2", "anna", "pending", 0.02, {
    isSuperlike: true,
    message: "Анна, у вас хлеб на закваске, а у меня глиняная печь. Это судьба!",
  });
  connect("member-1", "anna", "pending", 0.3);
  connect("seeker-9", "anna", "pending", 1.1, {
    message: "Нам на фестивале нужна хозяйка кухни. Познакомимся?",
  });
  connect("yan", "anna", "pending", 2);
  connect("seeker-16", "anna", "pending", 6);
  connect("seeker-13", "anna", "accepted", 9);
  connect("member-3", "anna", "declined", 12);
  connect("seeker-8", "anna", "cancelled", 15);
  // From here on Anna is the one who asked.
  connect("anna", "seeker-1", "accepted", 4);
  connect("anna", "seeker-14", "pending", 0.6, { isSuperlike: true });
  connect("anna", "alexandra", "pending", 3);
  connect("anna", "seeker-10", "declined", 20);
  connect("anna", "member-5", "cancelled", 25);

  // A pass needs no request, so it is set directly.
  store.decisions.of("anna").set("member-2", "pass");
  // The same person also has a request waiting for Anna, so a favourite with a pending request is
  // covered.
  store.favorites.of("anna").add("seeker-9");
  store.archives.of("anna").add("member-33").add("seeker-20");
  members.block("anna", "seeker-24");
}
