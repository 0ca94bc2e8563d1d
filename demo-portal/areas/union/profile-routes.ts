/*
 * Lets a member read and change their matchmaking profile, and hands out ready-made status texts.
 * A change passes through readPatch, is laid over the stored profile or the defaults of a new one,
 * and is stored once the remaining checks have passed; a refusal throws before that and leaves the
 * old profile as it was. Completeness is not stored but worked out on each request from the
 * profile, the gallery and the member's own texts.
 */
import * as v from "valibot";

import type { StoredMember } from "../../members";
import type { Portal } from "../../portal";
import { readOneOf } from "../../server/input";
import { PortalError } from "../../server/portal-error";
import { newProfile, type UnionStore } from "./union-store";

import { UNION_FAMILY_STATUS_OPTIONS } from "@/union/labels";
import { MIN_PARTNER_AGE } from "@/union/profile/intentions";
import {
  MAX_CUSTOM_TAG_LENGTH,
  MAX_HEIGHT_CM,
  MAX_LIST_ITEMS,
  MAX_PARTNER_AGE,
  MIN_HEIGHT_CM,
} from "@/union/profile/profile-draft";
import {
  CHILDREN_STATUSES,
  COMPLETENESS_KEYS,
  DIETS,
  EDUCATIONS,
  HOUSINGS,
  INCOMES,
  INTENTION_TYPES,
  PRINCIPLES,
  SPIRITUAL_EDUCATIONS,
  VISIBILITIES,
  type CompletenessKey,
  type UnionCompleteness,
  type UnionProfileState,
} from "@/union/records";
import type { UnionProfilePatch } from "@/union/union-api";

export function profileRoutes({ routes }: Portal, store: UnionStore): void {
  const completenessOf = (member: StoredMember): UnionCompleteness & { missing: CompletenessKey[] } => {
    const { about, statusLine: status } = member;
    // The member's own texts go in last, since the stored profile doesn't hold them. Whoever has
    // no profile yet is measured by the defaults.
    const profile = { ...newProfile(), ...store.profiles.get(member.id), about, status };
    const isFilled = (key: CompletenessKey) => {
      // Hidden photos don't count: at least one has to be public.
      if (key === "photos") return store.galleryOf(member.id).some(({ isPublic }) => isPublic);
      const value = profile[key];
      // An empty list is unfilled, and so are null, an empty text and false.
      return Array.isArray(value) ? value.length > 0 : Boolean(value);
    };
    const items = COMPLETENESS_KEYS.map((key) => ({ key, filled: isFilled(key) }));
    const missing = items.flatMap(({ key, filled }) => (filled ? [] : [key]));
    // Rounding down keeps 100 for a profile with nothing missing: 4 of 17 make 23. What comes next
    // is the first gap in the order of COMPLETENESS_KEYS, or null when there is none.
    return {
      percent: Math.floor((100 * (items.length - missing.length)) / items.length),
      items,
      missing,
      next: missing[0] ?? null,
    };
  };

  routes.member("GET /union/profile", (_exchange, member): UnionProfileState => ({
    profile: store.profileOf(member),
    completeness: completenessOf(member),
  }));

  routes.member("PUT /union/profile", (exchange, member) => {
    const patch = readPatch(exchange.json());
    const before = store.profiles.get(member.id);
    const seeksFamily = (intentions: UnionProfilePatch["intentions"] = []) =>
      intentions.some(({ type }) => type === "family");
    // The age is asked for only when the goal is new compared with the stored profile, which is
    // why that is read before anything is written.
    if (seeksFamily(patch.intentions) && !seeksFamily(before?.intentions)) refuseMinor(member);
    const after = { ...newProfile(), ...before, ...patch };
    // The merged profile is checked, not the patch, because a patch may bring one bound while the
    // other is already stored. An unset bound becomes 0 or Infinity and so never conflicts.
    if ((after.ageRangeMin ?? 0) > (after.ageRangeMax ?? Infinity)) {
      throw new PortalError(400, "Возраст «от» больше, чем «до».");
    }
    // This has to come before completenessOf, which reads the profile back from the store. Setting
    // a known key in a Map keeps its place, so an edit doesn't make a profile the newest.
    store.profiles.set(member.id, after);
    return { completeness: completenessOf(member) };
  });

  // One counter serves all members. It goes up before it is used, so the first answer is the
  // second idea, and the list starts over after its end.
  let generated = 0;
  routes.member("POST /union/profile/generate", (exchange) => {
    readOneOf(exchange.json().field, "Что написать", ["status"]);
    generated += 1;
    return { text: STATUS_IDEAS[generated % STATUS_IDEAS.length] };
  });
}

/** Whoever had the goal before the rule came keeps it until it is taken off. */
function refuseMinor({ age }: StoredMember): void {
  if (age === null) throw new PortalError(400, "Для цели «Создание семьи» укажите дату рождения.");
  if (age < MIN_PARTNER_AGE) throw new PortalError(400, "Цель «Создание семьи» доступна только с 18 лет.");
}

/**
 * Both bounds are inclusive, and null is accepted as "not given".
 */
const whole = (least: number, most: number) =>
  v.nullable(v.pipe(v.number(), v.integer(), v.minValue(least), v.maxValue(most)));
/**
 * Trimming comes first, so a tag of blanks is refused as empty and outer spaces don't count
 * towards the length.
 */
const tags = v.pipe(
  v.array(v.pipe(v.string(), v.trim(), v.nonEmpty(), v.maxLength(MAX_CUSTOM_TAG_LENGTH))),
  v.maxLength(MAX_LIST_ITEMS),
);
/**
 * A level left out of privacy becomes "everyone". The merge on saving replaces privacy as a whole,
 * so the form has to send all four levels to keep them.
 */
const visibility = v.optional(v.picklist(VISIBILITIES), "everyone");

const fieldsSchema = v.strictObject({
  familyStatus: v.nullable(v.picklist(UNION_FAMILY_STATUS_OPTIONS.map(({ value }) => value))),
  format: v.picklist(["any", "online", "offline"]),
  relocationReady: v.boolean(),
  skills: tags,
  interests: tags,
  values: tags,
  pets: tags,
  heightCm: whole(MIN_HEIGHT_CM, MAX_HEIGHT_CM),
  ageRangeMin: whole(MIN_PARTNER_AGE, MAX_PARTNER_AGE),
  ageRangeMax: whole(MIN_PARTNER_AGE, MAX_PARTNER_AGE),
  diet: v.nullable(v.picklist(DIETS)),
  regulativePrinciples: v.array(v.picklist(PRINCIPLES)),
  childrenStatus: v.nullable(v.picklist(CHILDREN_STATUSES)),
  education: v.nullable(v.picklist(EDUCATIONS)),
  spiritualEducation: v.nullable(v.picklist(SPIRITUAL_EDUCATIONS)),
  housing: v.nullable(v.picklist(HOUSINGS)),
  income: v.nullable(v.picklist(INCOMES)),
  privacy: v.strictObject({ photo: visibility, age: visibility, city: visibility, contacts: visibility }),
  isActive: v.boolean(),
  showcaseOptIn: v.boolean(),
  requestsFromVerifiedOnly: v.boolean(),
  contactMode: v.picklist(["requests", "mutual_only"]),
  familySeeksGender: v.nullable(v.picklist(["male", "female"])),
});
const intentionsSchema = v.array(
  v.strictObject({
    type: v.picklist(INTENTION_TYPES),
    weight: v.pipe(v.number(), v.integer(), v.minValue(1), v.maxValue(100)),
  }),
);
/**
 * The fields may each be left out, but intentions stay required, so every save carries the goals.
 * An unknown field is refused, not dropped.
 */
const patchSchema = v.strictObject({ ...v.partial(fieldsSchema).entries, intentions: intentionsSchema });

function readPatch(body: Record<string, unknown>): UnionProfilePatch {
  const patch = v.safeParse(patchSchema, body);
  if (!patch.success) {
    throw new PortalError(400, `Анкета не сохранена, проверьте поле ${v.getDotPath(patch.issues[0]) ?? ""}`);
  }
  const { intentions } = patch.output;
  const sum = intentions.reduce((total, { weight }) => total + weight, 0);
  // An empty list fails on the sum. Two friendship goals of 50 do add up to 100, but the set of
  // types is then shorter than the list.
  if (sum !== 100 || new Set(intentions.map(({ type }) => type)).size !== intentions.length) {
    throw new PortalError(400, "Цели знакомства вместе должны давать 100%.");
  }
  return patch.output;
}

/** The second is longer than a status line may be, and has an emoji where it is cut. */
const STATUS_IDEAS = [
  "Пеку хлеб, пою киртаны и радуюсь новым людям",
  "Ищу тех, с кем легко молчать в дороге и петь у костров, кто любит ранние утра, простую еду и честные разговоры, а ещё сад, книги и детей 🌸🌿 и тишину",
  "Люблю тихие утра, долгие прогулки и разговоры о главном",
  "Учусь играть на мриданге. Соседи пока терпят 🙂",
];
