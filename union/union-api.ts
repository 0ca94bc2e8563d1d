import * as v from "valibot";

import {
  archiveListSchema,
  blockListSchema,
  boostStatusSchema,
  completenessSchema,
  connectionRequestListsSchema,
  galleryPhotoSchema,
  galleryStateSchema,
  photoUploadResultSchema,
  profileStateSchema,
  recommendationsPageSchema,
  unionAccountSchema,
  unionUserCardSchema,
  type BoostStatus,
  type ConnectionRequestLists,
  type GalleryPhoto,
  type GalleryState,
  type IntentionType,
  type PhotoUploadResult,
  type RecommendationsPage,
  type RequestAnswer,
  type UnionAccount,
  type UnionArchiveList,
  type UnionBlockList,
  type UnionCompleteness,
  type UnionDecision,
  type UnionIntention,
  type UnionProfile,
  type UnionProfileState,
  type UnionUserCard,
} from "./records";

import { placeSchema, type GeoPlace } from "@/people/communities/communities-api";
import { ApiError, type ApiClient } from "@/shell/api/api-client";
import { count, id, rows } from "@/shell/api/schema";
import { pathSegment } from "@/shell/path-segment";

/** The changed keys, each with its whole new value. The goals go along every time. */
export type UnionProfilePatch = Partial<
  Omit<UnionProfile, "about" | "status" | "languages" | "intentions">
> & {
  intentions: UnionIntention[];
};

/** A place whose country is known. */
export type HomeLocation = GeoPlace & { country: string };

/** Null, false and an empty text stand for a filter that isn't set. */
export type RecommendationFilters = {
  radiusKm?: number | null;
  sort?: string | null;
  minScore?: number | null;
  verifiedOnly?: boolean;
  photoVerifiedOnly?: boolean;
  intentions?: readonly IntentionType[];
  includeSwiped?: boolean;
  showAll?: boolean;
  page?: number;
  pageSize?: number;
};

export type UnionApi = {
  account(): Promise<UnionAccount>;
  profileState(): Promise<UnionProfileState>;
  updateProfile(patch: UnionProfilePatch): Promise<{ completeness: UnionCompleteness }>;
  /** A proposal by the portal. */
  generateText(field: "status"): Promise<{ text: string }>;
  saveStatusLine(statusLine: string | null): Promise<void>;
  saveHomeLocation(homeLocation: HomeLocation): Promise<UnionAccount>;
  searchCities(query: string, country: string, signal?: AbortSignal): Promise<GeoPlace[]>;

  gallery(): Promise<GalleryState>;
  /** Each photo is a part "files". */
  uploadPhotos(formData: FormData): Promise<PhotoUploadResult>;
  setPhotoPublic(photoId: string, isPublic: boolean): Promise<GalleryPhoto>;
  deletePhoto(photoId: string): Promise<void>;
  /** All of them, in their new order. */
  reorderPhotos(photoIds: readonly string[]): Promise<GalleryState>;

  recommendations(filters: RecommendationFilters): Promise<RecommendationsPage>;
  userCard(userId: string): Promise<UnionUserCard>;
  swipe(body: { toUserId: string; decision: UnionDecision }): Promise<{ matched: boolean }>;
  undoLastSwipe(): Promise<void>;
  /** Brings back those who were passed. */
  newCycle(): Promise<void>;
  boostStatus(): Promise<BoostStatus>;
  activateBoost(): Promise<BoostStatus>;

  connectionRequests(): Promise<ConnectionRequestLists>;
  connectionCounts(): Promise<{ incomingPending: number }>;
  createConnection(body: { toUserId: string }): Promise<void>;
  respond(requestId: string, action: RequestAnswer): Promise<void>;
  favorites(): Promise<{ userIds: string[] }>;
  setFavorite(userId: string, on: boolean): Promise<void>;

  archiveList(): Promise<UnionArchiveList>;
  archive(userId: string): Promise<void>;
  unarchive(userId: string): Promise<void>;
  blocks(): Promise<UnionBlockList>;
  block(userId: string): Promise<void>;
  unblock(userId: string): Promise<void>;
  report(userId: string, body: { reason: string; comment: string | null }): Promise<void>;
};

export function createUnionApi(api: ApiClient): UnionApi {
  const tell = async (method: string, path: string, body?: unknown) => {
    await api.request(path, { method, body });
  };
  const member = (userId: string) => `/union/users/${pathSegment(userId)}`;
  const photo = (photoId: string) => `/profile/photos/${pathSegment(photoId)}`;

  return {
    account: () => api.request("/users/me", { reply: unionAccountSchema }),
    profileState: () => api.request("/union/profile", { reply: profileStateSchema }),
    updateProfile: (patch) =>
      api.request("/union/profile", {
        method: "PUT",
        body: patch,
        reply: v.object({ completeness: completenessSchema }),
      }),
    generateText: (field) =>
      api.request("/union/profile/generate", {
        method: "POST",
        body: { field },
        // An empty one would take away what the member has written.
        reply: v.object({ text: id }),
      }),
    saveStatusLine: (statusLine) => tell("PATCH", "/profile", { statusLine }),
    saveHomeLocation: (homeLocation) =>
      api.request("/profile", { method: "PATCH", body: { homeLocation }, reply: unionAccountSchema }),
    searchCities: (query, country, signal) =>
      api.request(
        `/geo/search?q=${encodeURIComponent(query.trim())}&country=${encodeURIComponent(country.trim())}`,
        { signal, reply: rows(placeSchema) },
      ),

    gallery: () => api.request("/profile/photos", { reply: galleryStateSchema }),
    uploadPhotos: (formData) =>
      api.request("/profile/photos", { method: "POST", body: formData, reply: photoUploadResultSchema }),
    setPhotoPublic: (photoId, isPublic) =>
      api.request(photo(photoId), { method: "PATCH", body: { isPublic }, reply: galleryPhotoSchema }),
    deletePhoto: (photoId) => tell("DELETE", photo(photoId)),
    reorderPhotos: (photoIds) =>
      api.request("/profile/photos/order", { method: "PUT", body: { photoIds }, reply: galleryStateSchema }),

    recommendations: (filters) =>
      api.request(`/union/recommendations${recommendationsQuery(filters)}`, {
        reply: recommendationsPageSchema,
      }),
    userCard: (userId) => api.request(member(userId), { reply: unionUserCardSchema }),
    swipe: (body) =>
      api.request("/union/swipes", {
        method: "POST",
        body,
        reply: v.fallback(v.object({ matched: v.boolean() }), { matched: false }),
      }),
    undoLastSwipe: () => tell("DELETE", "/union/swipes/last"),
    newCycle: () => tell("POST", "/union/swipes/new-cycle"),
    boostStatus: () => api.request("/union/boost/status", { reply: boostStatusSchema }),
    activateBoost: () => api.request("/union/boost", { method: "POST", reply: boostStatusSchema }),

    connectionRequests: () =>
      api.request("/union/connection-requests", { reply: connectionRequestListsSchema }),
    connectionCounts: () =>
      api.request("/union/connection-requests/counts", { reply: v.object({ incomingPending: count }) }),
    createConnection: (body) => tell("POST", "/union/connection-requests", body),
    respond: (requestId, action) =>
      tell("PATCH", `/union/connection-requests/${pathSegment(requestId)}/${action}`),
    favorites: () => api.request("/union/favorites", { reply: v.object({ userIds: rows(v.string()) }) }),
    setFavorite: (userId, on) => tell(on ? "POST" : "DELETE", `/union/favorites/${pathSegment(userId)}`),

    archiveList: () => api.request("/union/archive", { reply: archiveListSchema }),
    archive: (userId) => tell("POST", `/union/archive/${pathSegment(userId)}`),
    unarchive: (userId) => tell("DELETE", `/union/archive/${pathSegment(userId)}`),
    blocks: () => api.request("/union/blocks", { reply: blockListSchema }),
    block: (userId) => tell("POST", `${member(userId)}/block`),
    unblock: (userId) => tell("DELETE", `${member(userId)}/block`),
    report: (userId, body) => tell("POST", `${member(userId)}/report`, body),
  };
}

/** A filter with several values is repeated. */
export function recommendationsQuery(filters: RecommendationFilters): string {
  const pairs = Object.entries(filters).flatMap(([name, value]) =>
    (Array.isArray(value) ? value : [value])
      .filter((one) => one === 0 || Boolean(one))
      .filter((one) => typeof one !== "number" || Number.isFinite(one))
      .map((one) => `${name}=${encodeURIComponent(String(one))}`),
  );
  return pairs.length > 0 ? `?${pairs.join("&")}` : "";
}

/** The words for a failed request of matchmaking. */
export function describeUnionError(error: unknown, fallback: string): string {
  if (!(error instanceof ApiError)) return "Нет соединения с сервером.";
  const { status, message } = error;
  if (status === 0) return message || "Нет соединения с сервером.";
  if (status === 401) return "Сессия закончилась. Войдите снова.";
  if (status === 429) return "Слишком часто. Подождите немного и повторите.";
  if (status >= 500) return "Сервер временно недоступен. Попробуйте позже.";
  return /[а-яё]/i.test(message) ? message : fallback;
}

/** Names what failed as well, for whoever has left the button behind. */
export function reportUnionError(error: unknown, fallback: string): string {
  const reason = describeUnionError(error, fallback);
  return reason === fallback ? fallback : `${fallback} ${reason}`;
}

export function isNotFound(error: unknown): boolean {
  return error instanceof ApiError && error.status === 404;
}

/** It was withdrawn, or answered already: a button for it would fail for as long as it is shown. */
export function isOutOfDate(error: unknown): boolean {
  return isNotFound(error) || (error instanceof ApiError && error.status === 409);
}
