/*
 * Holds the vocabularies, labels, event names and limits for places, their checks and reports,
 * routes, guides and tours on the travel map. Tuples yield union types, and the label tables are
 * keyed by those unions, so a new value without its label fails to compile. Place kinds take a
 * longer way: one table of options carries group, label and icon, and both the label map and the
 * lookup with its fallback are built from it.
 */
import { MIB } from "./sizes";

// Places

export const TRAVEL_MAP_PLACE_KINDS = [
  "temple",
  "math",
  "nama_hatta",
  "bhakti_vriksha",
  "ashram",
  "farm",
  "holy_place",
  "cafe",
  "shop",
  "eco_shop",
  "prasadam",
  "harinam_spot",
  "sankirtana_spot",
  "other",
] as const;
/**
 * Derived from the tuple, so a kind added there widens this type and makes the label map below
 * demand an option for it.
 */
export type TravelMapPlaceKind = (typeof TRAVEL_MAP_PLACE_KINDS)[number];

/** The kinds that belong to a lineage. */
export const TRAVEL_MAP_LINEAGE_KINDS = [
  "temple",
  "math",
  "nama_hatta",
  "bhakti_vriksha",
  "ashram",
  "farm",
] as const satisfies readonly TravelMapPlaceKind[];

export const TRAVEL_MAP_PLACE_GROUPS = ["community", "food", "preaching", "holy"] as const;
export type TravelMapPlaceGroup = (typeof TRAVEL_MAP_PLACE_GROUPS)[number];
/**
 * `satisfies` demands a label for every group and rejects unknown keys, while `as const` keeps the
 * literal texts in the type. The other label tables here that end in `satisfies Record` work the
 * same way.
 */
export const TRAVEL_MAP_PLACE_GROUP_LABELS = {
  community: "Храмы и общины",
  food: "Еда и магазины",
  preaching: "Харинамы и санкиртана",
  holy: "Святые места",
} as const satisfies Record<TravelMapPlaceGroup, string>;

/**
 * The shape that each option is checked against, and also what the lookup returns: its callers see
 * `label` and `icon` as plain strings, not as unions of the literals in the table.
 */
export interface TravelMapPlaceKindOption {
  readonly id: TravelMapPlaceKind;
  readonly group: TravelMapPlaceGroup;
  readonly label: string;
  readonly icon: string;
}

/**
 * Kept apart from the table because the lookup also falls back to it. The table's last entry is
 * this same object, so "other" and an unknown id give the identical option.
 */
const OTHER_PLACE = {
  id: "other",
  group: "holy",
  label: "Другое",
  icon: "📍",
} as const satisfies TravelMapPlaceKindOption;

/** \uFE0F asks for the coloured form of the sign before it. */
const OM_SIGN = "🕉\uFE0F";

/** By group, so their order differs from that of the kinds. */
export const TRAVEL_MAP_PLACE_KIND_OPTIONS = [
  { id: "temple", group: "community", label: "Храм", icon: "🛕" },
  { id: "math", group: "community", label: "Матх", icon: "🏯" },
  { id: "nama_hatta", group: "community", label: "Нама-хатта", icon: "🏠" },
  { id: "bhakti_vriksha", group: "community", label: "Бхакти-врикша", icon: "🌳" },
  { id: "ashram", group: "community", label: "Ашрам", icon: "🧘" },
  { id: "farm", group: "community", label: "Ферма, эко-поселение", icon: "🐄" },
  { id: "cafe", group: "food", label: "Вегетарианское кафе", icon: "🍛" },
  { id: "shop", group: "food", label: "Вегетарианский магазин", icon: "🛒" },
  { id: "eco_shop", group: "food", label: "Эко-магазин", icon: "🌿" },
  { id: "prasadam", group: "food", label: "Раздача прасада", icon: "🥣" },
  { id: "harinam_spot", group: "preaching", label: "Место харинамы", icon: "🥁" },
  { id: "sankirtana_spot", group: "preaching", label: "Место санкиртаны", icon: "📚" },
  { id: "holy_place", group: "holy", label: "Святое место", icon: OM_SIGN },
  OTHER_PLACE,
] as const satisfies readonly TravelMapPlaceKindOption[];

// The ids that go into the labels: a kind without an option is a type error below.
type OptionId = (typeof TRAVEL_MAP_PLACE_KIND_OPTIONS)[number]["id"];

/**
 * `Object.fromEntries` types its keys as plain strings, so a cast has to restore them. It casts to
 * the ids found in the table, not to all kinds, and that keeps the check alive: if "farm" had no
 * option, `OptionId` would lack it and the assignment to the declared type would fail. The
 * compiler doesn't notice a repeated id: the map would keep the last label, while the lookup below
 * finds the first option.
 */
export const TRAVEL_MAP_PLACE_KIND_LABELS: Readonly<Record<TravelMapPlaceKind, string>> = Object.fromEntries(
  TRAVEL_MAP_PLACE_KIND_OPTIONS.map(({ id, label }) => [id, label]),
) as Record<OptionId, string>;

/** The option of a kind; "other" for everything that is none. */
export function travelMapPlaceKindOption(id: string | null | undefined): TravelMapPlaceKindOption {
  // Null, undefined, an empty string and an unknown id equal none of the 14 ids, so `find` gives
  // undefined and the fallback steps in. The result is therefore never undefined, and callers need
  // no check of their own.
  return TRAVEL_MAP_PLACE_KIND_OPTIONS.find((option) => option.id === id) ?? OTHER_PLACE;
}

export const TRAVEL_MAP_PLACE_STATUSES = ["active", "hidden"] as const;

export const TRAVEL_MAP_PLACE_NAME_MAX = 120;
export const TRAVEL_MAP_PLACE_DESCRIPTION_MAX = 4000;
export const TRAVEL_MAP_PLACE_ADDRESS_MAX = 300;
export const TRAVEL_MAP_PLACE_HOURS_MAX = 200;
export const TRAVEL_MAP_PLACE_PHOTOS_MAX = 10;

export const TRAVEL_MAP_GROUP_REQUESTED_EVENT = "travel.map.group.requested";
export const TRAVEL_MAP_PLACES_SEARCH_EVENT = "travel.map.places.search";

// Checks, notes and reports of a place

export const TRAVEL_MAP_CHECK_VERDICTS = ["confirmed", "closed"] as const;
export type TravelMapCheckVerdict = (typeof TRAVEL_MAP_CHECK_VERDICTS)[number];
/**
 * "closed" also covers a place that has moved, as its label says.
 */
export const TRAVEL_MAP_CHECK_VERDICT_LABELS = {
  confirmed: "Был здесь, всё верно",
  closed: "Закрылось или переехало",
} as const satisfies Record<TravelMapCheckVerdict, string>;
/**
 * Plain counts of days. To compare them with timestamps in milliseconds they must be converted: 90
 * days are 7,776,000,000 ms.
 */
export const TRAVEL_MAP_STALE_DAYS = 365;
export const TRAVEL_MAP_CLOSED_WINDOW_DAYS = 90;
export const TRAVEL_MAP_CLOSED_VOTES_TO_REPORT = 2;

export const TRAVEL_MAP_NOTE_TEXT_MAX = 1000;
export const TRAVEL_MAP_NOTES_PER_PLACE = 50;

export const TRAVEL_MAP_REPORT_REASON_MAX = 1000;
export const TRAVEL_MAP_REPORT_STATUSES = ["open", "resolved"] as const;

// Routes

export const TRAVEL_MAP_ROUTE_KINDS = ["parikrama", "trail", "city_walk", "excursion"] as const;
export type TravelMapRouteKind = (typeof TRAVEL_MAP_ROUTE_KINDS)[number];
export const TRAVEL_MAP_ROUTE_KIND_LABELS = {
  parikrama: "Парикрама",
  trail: "Тропа",
  city_walk: "Прогулка по городу",
  excursion: "Экскурсия",
} as const satisfies Record<TravelMapRouteKind, string>;
/**
 * Keyed by the same union as the labels, so a new kind of route needs an entry in both tables. The
 * parikrama shares its sign with the holy place, variation selector included.
 */
export const TRAVEL_MAP_ROUTE_KIND_ICONS = {
  parikrama: OM_SIGN,
  trail: "🥾",
  city_walk: "🚶",
  excursion: "🧭",
} as const satisfies Record<TravelMapRouteKind, string>;

export const TRAVEL_MAP_ROUTE_STATUSES = ["active", "hidden"] as const;

export const TRAVEL_MAP_ROUTE_NAME_MAX = 120;
export const TRAVEL_MAP_ROUTE_DESCRIPTION_MAX = 4000;
export const TRAVEL_MAP_ROUTE_STOPS_MIN = 2;
export const TRAVEL_MAP_ROUTE_STOPS_MAX = 60;
export const TRAVEL_MAP_ROUTE_STOP_NOTE_MAX = 500;

export const TRAVEL_MAP_STOP_STORY_MAX = 4000;
export const TRAVEL_MAP_STOP_PHOTOS_MAX = 6;
/**
 * 62,914,560 bytes. At the full 60 seconds this leaves 1 MiB for a second of video, so a recording
 * with a higher bitrate reaches the size limit before the time limit.
 */
export const TRAVEL_MAP_STOP_VIDEO_MAX_BYTES = 60 * MIB;
export const TRAVEL_MAP_STOP_VIDEO_MAX_SECONDS = 60;
/**
 * "video/quicktime" is the type of .mov files.
 */
export const TRAVEL_MAP_STOP_VIDEO_MIME_TYPES = ["video/mp4", "video/webm", "video/quicktime"] as const;

// Guides and tours

export const TRAVEL_MAP_GUIDE_ABOUT_MAX = 2000;
export const TRAVEL_MAP_GUIDE_LANGUAGES_MAX = 10;
export const TRAVEL_MAP_GUIDE_CITIES_MAX = 10;

export const TRAVEL_MAP_TOUR_PAYMENTS = ["free", "seva", "paid"] as const;
export type TravelMapTourPayment = (typeof TRAVEL_MAP_TOUR_PAYMENTS)[number];
/**
 * "seva" differs from "free": its label speaks of service given in return.
 */
export const TRAVEL_MAP_TOUR_PAYMENT_LABELS = {
  free: "Бесплатно",
  seva: "За служение",
  paid: "За плату",
} as const satisfies Record<TravelMapTourPayment, string>;

export const TRAVEL_MAP_TOUR_STATUSES = ["scheduled", "cancelled", "done"] as const;
export type TravelMapTourStatus = (typeof TRAVEL_MAP_TOUR_STATUSES)[number];
/**
 * The label of "scheduled" speaks of open enrolment, not of a date.
 */
export const TRAVEL_MAP_TOUR_STATUS_LABELS = {
  scheduled: "Набор открыт",
  cancelled: "Отменена",
  done: "Прошла",
} as const satisfies Record<TravelMapTourStatus, string>;

export const TRAVEL_MAP_TOUR_TITLE_MAX = 120;
export const TRAVEL_MAP_TOUR_NOTE_MAX = 2000;
export const TRAVEL_MAP_TOUR_MEETING_MAX = 300;
export const TRAVEL_MAP_TOUR_CAPACITY_MAX = 500;
export const TRAVEL_MAP_TOUR_MEMBERSHIP_EVENT = "travel.map.tour.membership";
