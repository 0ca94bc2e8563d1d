// Stays

export const TRAVEL_STAY_KINDS = ["hotel", "hostel", "guesthouse", "ashram", "homestay"] as const;
/**
 * Taken from the tuple above, so the list and the type can't drift apart.
 */
export type TravelStayKind = (typeof TRAVEL_STAY_KINDS)[number];
/**
 * A kind added to the tuple without a label here is a type error, and so is a label for an unknown
 * kind.
 */
export const TRAVEL_STAY_KIND_LABELS = {
  hotel: "Отель",
  hostel: "Хостел",
  guesthouse: "Гостевой дом",
  ashram: "Ашрам",
  homestay: "Комната у преданных",
} as const satisfies Record<TravelStayKind, string>;

export const TRAVEL_STAY_PAYMENTS = ["paid", "seva", "both"] as const;
export type TravelStayPayment = (typeof TRAVEL_STAY_PAYMENTS)[number];
/**
 * "both" is a value of its own, so a filter for stays that take money has to accept "paid" and
 * "both" alike.
 */
export const TRAVEL_STAY_PAYMENT_LABELS = {
  paid: "За плату",
  seva: "За служение",
  both: "За плату или за служение",
} as const satisfies Record<TravelStayPayment, string>;

/**
 * Hiding by the author and removal by an administrator are separate values, so the status alone
 * tells who took a stay down.
 */
export const TRAVEL_STAY_STATUSES = ["draft", "published", "hidden_by_author", "removed_by_admin"] as const;

export const TRAVEL_STAY_MANAGER_ROLES = ["owner", "manager"] as const;

// Bookings

export const TRAVEL_BOOKING_STATUSES = [
  "new_request",
  "accepted",
  "declined",
  "cancelled",
  "checked_in",
  "completed",
] as const;
export type TravelBookingStatus = (typeof TRAVEL_BOOKING_STATUSES)[number];
/**
 * The label ties "cancelled" to the guest; a refused request is "declined" instead.
 */
export const TRAVEL_BOOKING_STATUS_LABELS = {
  new_request: "Новая заявка",
  accepted: "Принята",
  declined: "Отклонена",
  cancelled: "Отменена гостем",
  checked_in: "Гость заселён",
  completed: "Завершена",
} as const satisfies Record<TravelBookingStatus, string>;

export const TRAVEL_MAX_NIGHTS = 31;
export const TRAVEL_MAX_PAID_NIGHTS = 366;
export const TRAVEL_OCCUPANCY_MAX_DAYS = 124;

/**
 * The alphabet below has 31 characters, so six places give 31^6 = 887,503,681 codes. That is many,
 * but drawing one at random doesn't by itself make it unique.
 */
export const TRAVEL_PUBLIC_CODE_LENGTH = 6;
/** Without the letters and digits that are easily taken for one another. */
export const TRAVEL_PUBLIC_CODE_ALPHABET = "ABCDEFGHJKMNPQRSTUVWXYZ23456789";

export const TRAVEL_GUEST_COLORS = ["none", "magenta", "cyan", "gold", "violet", "blue"] as const;
export type TravelGuestColor = (typeof TRAVEL_GUEST_COLORS)[number];
/**
 * "none" is a regular member with its own label, so the absence of a colour needs no null.
 */
export const TRAVEL_GUEST_COLOR_LABELS = {
  none: "Без цвета",
  magenta: "Малиновый",
  cyan: "Бирюзовый",
  gold: "Золотой",
  violet: "Фиолетовый",
  blue: "Синий",
} as const satisfies Record<TravelGuestColor, string>;

// Cash book

export const TRAVEL_CURRENCIES = ["rub", "usd", "eur", "inr"] as const;
export type TravelCurrency = (typeof TRAVEL_CURRENCIES)[number];
/**
 * Keyed by the lower-case codes; "RUB" would find no sign here.
 */
export const TRAVEL_CURRENCY_SIGNS = {
  rub: "₽",
  usd: "$",
  eur: "€",
  inr: "₹",
} as const satisfies Record<TravelCurrency, string>;

export const TRAVEL_CASH_KINDS = ["income", "expense"] as const;
export const TRAVEL_CASH_ICONS = [
  "house",
  "bed",
  "banknote",
  "gift",
  "seva",
  "cart",
  "food",
  "cleaning",
  "laundry",
  "repair",
  "utilities",
  "water",
  "internet",
  "ads",
  "salary",
  "transport",
  "fees",
  "package",
  "other",
] as const;
export const TRAVEL_CASH_GROUPINGS = ["day", "week", "month", "year"] as const;

// Reviews

/** The booking statuses that allow a review. */
export const TRAVEL_REVIEWABLE_STATUSES = [
  "checked_in",
  "completed",
] as const satisfies readonly TravelBookingStatus[];
export const TRAVEL_REVIEW_TEXT_MAX = 2000;
export const TRAVEL_REVIEW_STATUSES = ["published", "hidden_by_admin"] as const;
