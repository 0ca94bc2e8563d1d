import type { CommunityJoinPolicy, CreateCommunityRequest, GeoPlace } from "./communities-api";

import {
  COMMUNITY_DESCRIPTION_MAX_LENGTH,
  COMMUNITY_NAME_MAX_LENGTH,
  type CommunityKind,
} from "@/contracts/communities";

export const COMMUNITY_ADDRESS_MAX_LENGTH = 300;
const SHORTEST_CITY = 2;

/** The form of a new community. */
export type CommunityDraft = {
  kind: CommunityKind;
  name: string;
  description: string;
  address: string;
  joinPolicy: CommunityJoinPolicy;
  /** Picked from what the place search found, never made of typed text. */
  location: GeoPlace | null;
};

export function emptyCommunityDraft(): CommunityDraft {
  return {
    kind: "yatra",
    name: "",
    description: "",
    address: "",
    joinPolicy: "request_approval",
    location: null,
  };
}

export function isValidLocation(place: GeoPlace | null): boolean {
  return place !== null && place.city.trim() !== "" && isWithin(place.lat, 90) && isWithin(place.lon, 180);
}

function isWithin(degrees: number, most: number): boolean {
  return Number.isFinite(degrees) && Math.abs(degrees) <= most;
}

export function isUnnamed({ name }: CommunityDraft): boolean {
  return !name.trim();
}

/** The first thing that is wrong, null when the form can be sent. */
export function validateCommunityDraft(form: CommunityDraft): string | null {
  if (isUnnamed(form)) return "Укажите название общины";
  return (
    tooLong("Название длиннее", form.name, COMMUNITY_NAME_MAX_LENGTH) ??
    tooLong("Описание длиннее", form.description, COMMUNITY_DESCRIPTION_MAX_LENGTH) ??
    tooLong("Адрес длиннее", form.address, COMMUNITY_ADDRESS_MAX_LENGTH) ??
    (form.location === null || isValidLocation(form.location) ? null : "Город указан неверно")
  );
}

function tooLong(complaint: string, text: string, most: number): string | null {
  return text.trim().length > most ? `${complaint} ${most} символов` : null;
}

export function buildCreateCommunityRequest(form: CommunityDraft): CreateCommunityRequest {
  return {
    kind: form.kind,
    name: form.name.trim(),
    descriptionRu: form.description.trim() || null,
    address: form.address.trim() || null,
    location: form.location,
    joinPolicy: form.joinPolicy,
  };
}

/** Null without a place. */
export function locationLabel(place: GeoPlace | null): string | null {
  if (place === null) return null;
  return place.displayName ?? [place.city, place.country].filter(Boolean).join(", ");
}

/** Whether the text of the city field is worth a search: not while it is what was picked. */
export function shouldSearchGeo(text: string, place: GeoPlace | null): boolean {
  const wanted = text.trim();
  return wanted.length >= SHORTEST_CITY && wanted !== locationLabel(place);
}
