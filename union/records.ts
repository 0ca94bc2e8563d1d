import * as v from "valibot";

import { AUDIENCE_STAGES } from "@/contracts/audience-stages";
import { placeSchema } from "@/people/communities/communities-api";
import { contactsSchema } from "@/people/people-api";
import { count, flag, id, maybe, oneOf, orNull, rows, text, textOr, time } from "@/shell/api/schema";

/**
 * What the portal tells of matchmaking. A missing field costs what it says, never the screen.
 */

export const INTENTION_TYPES = ["family", "business", "friendship", "service"] as const;
export const VISIBILITIES = ["everyone", "after_match", "hidden"] as const;
export const DIETS = ["vegetarian", "vegan", "prasadam_only", "transitioning", "not_vegetarian"] as const;
export const PRINCIPLES = ["no_meat", "no_intoxicants", "no_gambling", "no_illicit_sex"] as const;
export const CHILDREN_STATUSES = [
  "none_want",
  "none_not_want",
  "none_undecided",
  "have_living_with",
  "have_living_apart",
] as const;
export const EDUCATIONS = ["school", "vocational", "incomplete_higher", "higher", "academic_degree"] as const;
export const SPIRITUAL_EDUCATIONS = [
  "none",
  "temple_courses",
  "bhakti_shastri",
  "bhakti_vaibhava",
  "bhakti_vedanta",
  "other",
] as const;
export const HOUSINGS = [
  "own_place",
  "rent",
  "with_parents",
  "with_relatives",
  "community",
  "temple_ashram",
] as const;
export const INCOMES = [
  "basic_needs_hard",
  "basic_needs",
  "basic_and_rest",
  "comfortable",
  "prefer_not_say",
] as const;
/** The parts of a profile that count towards its completeness. */
export const COMPLETENESS_KEYS = [
  "photos",
  "about",
  "status",
  "intentions",
  "languages",
  "interests",
  "values",
  "skills",
  "familyStatus",
  "childrenStatus",
  "diet",
  "regulativePrinciples",
  "heightCm",
  "education",
  "spiritualEducation",
  "housing",
  "income",
] as const;
const CRITERIA = ["intentions", "stage", "lifestyle", "interests", "values", "location", "format"] as const;

const words = maybe(v.string());
const tags = v.fallback(rows(id), []);
const whole = orNull(v.pipe(v.number(), v.integer()));
/** All four are saved together, so one that this version doesn't know must not turn into "everyone". */
const visibility = v.fallback(v.nullish(v.picklist(VISIBILITIES), "everyone"), "hidden");
const percent = v.fallback(v.pipe(v.number(), v.minValue(0), v.maxValue(100)), 0);
/** Told as the portal worked it out, also beyond 100: only what is drawn of it keeps to its bounds. */
const score = v.fallback(v.number(), 0);
const decision = orNull(v.picklist(["pass", "like", "superlike"]));

/** The member's own record, as far as matchmaking reads it. */
export const unionAccountSchema = v.object({
  id,
  age: whole,
  gender: orNull(v.picklist(["male", "female"])),
  statusLine: words,
  about: words,
  homeLocation: maybe(placeSchema),
});

const intentionSchema = v.object({
  type: v.picklist(INTENTION_TYPES),
  weight: v.pipe(v.number(), v.minValue(0), v.maxValue(100)),
});

const privacySchema = v.object({
  photo: visibility,
  age: visibility,
  city: visibility,
  contacts: visibility,
});

export const unionProfileSchema = v.object({
  about: words,
  /** The same text as the account's status line. */
  status: words,
  familyStatus: words,
  format: oneOf(["any", "online", "offline"]),
  relocationReady: flag,
  languages: tags,
  skills: tags,
  interests: tags,
  values: tags,
  heightCm: whole,
  diet: orNull(v.picklist(DIETS)),
  regulativePrinciples: v.fallback(rows(v.picklist(PRINCIPLES)), []),
  childrenStatus: orNull(v.picklist(CHILDREN_STATUSES)),
  education: orNull(v.picklist(EDUCATIONS)),
  spiritualEducation: orNull(v.picklist(SPIRITUAL_EDUCATIONS)),
  housing: orNull(v.picklist(HOUSINGS)),
  income: orNull(v.picklist(INCOMES)),
  pets: tags,
  ageRangeMin: whole,
  ageRangeMax: whole,
  /** Who sees what. */
  privacy: v.fallback(privacySchema, {
    photo: "everyone",
    age: "everyone",
    city: "everyone",
    contacts: "everyone",
  }),
  /** Takes part in the matching. */
  isActive: v.fallback(v.boolean(), true),
  /** May appear on the portal's public page. */
  showcaseOptIn: flag,
  requestsFromVerifiedOnly: flag,
  contactMode: oneOf(["requests", "mutual_only"]),
  familySeeksGender: orNull(v.picklist(["male", "female"])),
  intentions: v.fallback(rows(intentionSchema), []),
});

export const completenessSchema = v.fallback(
  v.object({
    percent,
    items: v.fallback(rows(v.object({ key: v.picklist(COMPLETENESS_KEYS), filled: flag })), []),
    /** What to fill in next. */
    next: orNull(v.picklist(COMPLETENESS_KEYS)),
  }),
  { percent: 0, items: [], next: null },
);

export const profileStateSchema = v.object({
  /** Null until the member has made one. */
  profile: v.nullish(unionProfileSchema, null),
  completeness: completenessSchema,
});

const photoSchema = v.object({ id, url: id, thumbUrl: words });
const photos = v.fallback(rows(photoSchema), []);

/** In the gallery's order: the first is the cover. */
export const galleryPhotoSchema = v.object({
  ...photoSchema.entries,
  /** Shown in matchmaking. */
  isPublic: flag,
  sizeBytes: count,
});
export const galleryStateSchema = v.object({
  photos: rows(galleryPhotoSchema),
  usedBytes: count,
  /** 0 when there is no limit to tell of. */
  quotaBytes: count,
});
export const photoUploadResultSchema = v.object({
  uploaded: v.fallback(rows(v.object({ photo: galleryPhotoSchema })), []),
  failed: v.fallback(rows(v.object({ fileName: v.fallback(v.string(), ""), message: id })), []),
});

const candidateSchema = v.object({
  id,
  name: textOr("Участник"),
  age: whole,
  city: words,
  spiritualStage: orNull(v.picklist(AUDIENCE_STAGES)),
  photos,
  avatarUrl: words,
  activity: orNull(v.picklist(["online", "today", "week", "long_ago"])),
  lastSeenAt: orNull(time),
  isVerifiedDevotee: flag,
  isPhotoVerified: flag,
});

const compatibilitySchema = v.object({
  total: score,
  breakdown: v.fallback(rows(v.object({ criterion: v.picklist(CRITERIA), score, weight: score })), []),
});

const recommendationItemSchema = v.object({
  user: candidateSchema,
  profile: unionProfileSchema,
  compatibility: compatibilitySchema,
  /** What the viewer decided earlier. */
  myDecision: decision,
});

const optionalCount = v.fallback(v.optional(v.pipe(v.number(), v.minValue(0))), undefined);
export const recommendationsPageSchema = v.object({
  items: rows(recommendationItemSchema),
  total: count,
  page: v.fallback(v.number(), 1),
  totalPages: count,
  intentionCounts: orNull(
    v.object({
      all: optionalCount,
      family: optionalCount,
      business: optionalCount,
      friendship: optionalCount,
      service: optionalCount,
    }),
  ),
});

const connectionEntries = {
  id,
  status: v.picklist(["pending", "accepted", "declined", "cancelled"]),
  /** "incoming" when the other one sent it. */
  direction: v.picklist(["incoming", "outgoing"]),
  isSuperlike: flag,
  message: words,
};

export const unionUserCardSchema = v.object({
  ...recommendationItemSchema.entries,
  user: v.object({ ...candidateSchema.entries, contacts: maybe(contactsSchema) }),
  connection: orNull(v.object(connectionEntries)),
});

const personSummarySchema = v.object({
  id,
  name: textOr("Участник"),
  age: whole,
  city: words,
  country: words,
  photos,
  avatarUrl: words,
  isVerifiedDevotee: flag,
});

const connectionRequestSchema = v.object({
  ...connectionEntries,
  user: personSummarySchema,
  createdAt: text,
  respondedAt: orNull(time),
});
export const connectionRequestListsSchema = v.object({
  incoming: rows(connectionRequestSchema),
  outgoing: rows(connectionRequestSchema),
});

export const boostStatusSchema = v.object({
  active: flag,
  secondsLeft: count,
  expiresAt: orNull(time),
  durationMinutes: v.fallback(v.pipe(v.number(), v.minValue(1)), 40),
});

export const archiveListSchema = v.object({ items: rows(v.object({ user: personSummarySchema })) });
export const blockListSchema = v.object({
  blocked: rows(v.object({ userId: id, name: textOr("Участник") })),
});

export type IntentionType = (typeof INTENTION_TYPES)[number];
export type Visibility = (typeof VISIBILITIES)[number];
export type CompletenessKey = (typeof COMPLETENESS_KEYS)[number];
export type Criterion = (typeof CRITERIA)[number];
export type UnionDecision = "pass" | "like" | "superlike";
/** What the member says to a request. */
export type RequestAnswer = "accept" | "decline";
export type UnionAccount = v.InferOutput<typeof unionAccountSchema>;
export type UnionIntention = v.InferOutput<typeof intentionSchema>;
export type UnionProfile = v.InferOutput<typeof unionProfileSchema>;
export type UnionCompleteness = v.InferOutput<typeof completenessSchema>;
export type UnionProfileState = v.InferOutput<typeof profileStateSchema>;
export type UnionPhoto = v.InferOutput<typeof photoSchema>;
export type GalleryPhoto = v.InferOutput<typeof galleryPhotoSchema>;
export type GalleryState = v.InferOutput<typeof galleryStateSchema>;
export type PhotoUploadResult = v.InferOutput<typeof photoUploadResultSchema>;
export type UnionCandidate = v.InferOutput<typeof candidateSchema>;
export type Compatibility = v.InferOutput<typeof compatibilitySchema>;
export type RecommendationItem = v.InferOutput<typeof recommendationItemSchema>;
export type RecommendationsPage = v.InferOutput<typeof recommendationsPageSchema>;
export type UnionUserCard = v.InferOutput<typeof unionUserCardSchema>;
export type UnionPersonSummary = v.InferOutput<typeof personSummarySchema>;
export type ConnectionRequest = v.InferOutput<typeof connectionRequestSchema>;
export type ConnectionRequestLists = v.InferOutput<typeof connectionRequestListsSchema>;
export type BoostStatus = v.InferOutput<typeof boostStatusSchema>;
export type UnionArchiveList = v.InferOutput<typeof archiveListSchema>;
export type UnionBlockList = v.InferOutput<typeof blockListSchema>;
