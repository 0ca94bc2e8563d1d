import type { AstroCalculationOptions, GrahaId } from "./astro";

// A computed birth chart, as it is saved and handed on. Angles are degrees; signs, nakshatras and houses are
// numbered from 1; every time is a text in UTC.

export const ASTRO_TIME_ACCURACIES = ["exact", "approximate", "unknown"] as const;
export type AstroTimeAccuracy = (typeof ASTRO_TIME_ACCURACIES)[number];

export interface AstroChart {
  bornAtUtc: string;
  timeAccuracy: AstroTimeAccuracy;
  ayanamsa: number;
  moonNakshatra: number;
  fingerprint: string;
  engineVersion: string;
  /** Each graha once, in any order. */
  grahas: GrahaPosition[];
  /** Null when the time of birth is unknown. */
  lagna: LagnaPosition | null;
  /** Null when the time of birth is unknown. */
  dasha: DashaTimeline | null;
  /** Twelve, once round the circle. */
  houseCusps?: number[] | null;
  context?: ChartContext;
  calculation?: ChartCalculation;
}

export interface GrahaPosition {
  graha: GrahaId;
  longitude: number;
  degreeInRashi: number;
  rashi: number;
  nakshatra: number;
  pada: number;
  navamsaRashi: number;
  bhava: number | null;
  retrograde: boolean;
  combust: boolean;
}

export interface LagnaPosition {
  longitude: number;
  rashi: number;
  nakshatra: number;
  pada: number;
}

export interface DashaTimeline {
  mahadashas: DashaPeriod[];
  antardashas: DashaPeriod[];
  currentMahadasha: DashaPeriod;
  currentAntardasha: DashaPeriod;
}

export interface DashaPeriod {
  lord: GrahaId;
  startsAt: string;
  endsAt: string;
  /** Where the full span began, when the period is cut off at its beginning. */
  originalStartsAt?: string;
}

/** The place of birth. */
export interface ChartContext {
  latitude: number;
  longitude: number;
  city: string | null;
  timeZone: string | null;
}

/** The settings and conventions under which the chart was computed. */
export interface ChartCalculation {
  version: "vedic-professional-v1";
  options: AstroCalculationOptions;
  ayanamshaDegrees: number;
  sunrise: "geometric-solar-center";
  ephemerisVersion: string;
  strengthConvention: "j108-published-convention";
  binaryParityVerified: false;
  houseCalculation?: HouseCalculation;
}

export type HouseCalculation = { status: "available" } | { status: "unavailable"; reason: string };
