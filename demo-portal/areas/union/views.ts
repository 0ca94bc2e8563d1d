/*
 * Turns stored members and profiles into what one member may see of another. `find` and `self`
 * pair a member with a profile, `item` builds a proposal from two such pairs, and `card` adds
 * contacts and the connection to it. Privacy is settled part by part in `shows`, so a hidden part
 * comes out as null or an empty list while the rest of the person stays visible. The class keeps
 * no data of its own and reads the portal and the store on each call.
 */
import type {
  RecommendationItem,
  UnionCandidate,
  UnionPersonSummary,
  UnionUserCard,
  Visibility,
} from "@/union/records";

import { DAY_MS, type StoredMember, verificationOf } from "../../members";
import type { Portal } from "../../portal";
import { PortalError } from "../../server/portal-error";
import { PERSON_DETAILS } from "../people-seed";
import { compatibilityOf, type Seeker } from "./matching";
import { newProfile, type StoredConnection, type UnionStore } from "./union-store";

type Privacy = Seeker["profile"]["privacy"];

/** How members see each other in matchmaking. */
export class UnionViews {
  constructor(
    private readonly portal: Portal,
    private readonly store: UnionStore,
  ) {}

  /** Everybody takes part whose profile is shown; null for the rest. */
  seeker(userId: string): Seeker | null {
    // A missing profile fails the last test too, so a member without one is not taking part here,
    // although `self` would give them an empty one.
    const member = this.portal.members.find(userId);
    const profile = this.store.profiles.get(userId);
    return member && member.pendingDeletionAt === null && profile?.isActive ? { member, profile } : null;
  }

  /** Refused for members whose profile this viewer may not see; one's own is there also while it is hidden. */
  find(userId: string, viewerId: string): Seeker {
    // Comes first so that neither an inactive profile nor a pending deletion hides members from
    // themselves.
    if (userId === viewerId) return this.self(this.portal.members.get(userId));
    // Members who are apart end in the same 404 as a hidden profile, so the reply does not tell
    // the two cases apart.
    const seeker = this.portal.members.areApart(userId, viewerId) ? null : this.seeker(userId);
    if (!seeker) throw new PortalError(404, "Анкета недоступна: участник скрыл её или больше не знакомится.");
    return seeker;
  }

  /** Whoever has no profile yet is matched by an empty one. */
  self(member: StoredMember): Seeker {
    // The empty profile is not stored, so `seeker` still returns null for this member afterwards.
    return { member, profile: this.store.profiles.get(member.id) ?? newProfile() };
  }

  /**
   * The arguments are not interchangeable: `me` is the viewer, whose decision is looked up and for
   * whom `candidate` hides parts of `other`. A null decision means none is stored.
   */
  item(me: Seeker, other: Seeker): RecommendationItem {
    return {
      user: this.candidate(other.member, me.member.id),
      profile: { ...other.profile, about: other.member.about, status: other.member.statusLine },
      compatibility: compatibilityOf(me, other),
      myDecision: this.store.decisions.of(me.member.id).get(other.member.id) ?? null,
    };
  }

  card(me: Seeker, other: Seeker): UnionUserCard {
    const item = this.item(me, other);
    // A connection that `isToldOf` holds back from the viewer is reported as null, exactly like no
    // connection at all.
    const connection = this.store.between(me.member.id, other.member.id);
    const mayReach = this.shows("contacts", other.member.id, me.member.id);
    // Null covers both contacts that are hidden and contacts that were never recorded.
    const contacts = mayReach ? (PERSON_DETAILS[other.member.id]?.contacts ?? null) : null;
    return {
      ...item,
      user: { ...item.user, contacts },
      connection: connection && isToldOf(connection, me.member.id) ? viewOf(connection, me.member.id) : null,
    };
  }

  summary(member: StoredMember, viewerId: string): UnionPersonSummary {
    const { id, name, age, city, photos, avatarUrl, isVerifiedDevotee } = this.candidate(member, viewerId);
    // The country has no privacy setting checked here: a city that is hidden or unknown takes the
    // country with it.
    const country = city === null ? null : (member.homeLocation?.country ?? null);
    return { id, name, age, city, country, photos, avatarUrl, isVerifiedDevotee };
  }

  private candidate(member: StoredMember, viewerId: string): UnionCandidate {
    const { id, age, homeLocation, spiritualStage } = member;
    const { name, avatarUrl } = this.portal.members.ref(id);
    const showsPhotos = this.shows("photo", id, viewerId);
    const seenAt = this.lastSeenAt(member);
    return {
      id,
      name,
      age: this.shows("age", id, viewerId) ? age : null,
      city: this.shows("city", id, viewerId) ? (homeLocation?.city ?? null) : null,
      spiritualStage,
      photos: showsPhotos ? this.store.publicPhotosOf(id) : [],
      avatarUrl: showsPhotos ? avatarUrl : null,
      activity: this.activity(member, seenAt),
      lastSeenAt: seenAt === null ? null : new Date(seenAt).toISOString(),
      ...verificationOf(member),
    };
  }

  /**
   * Without a stored profile a part counts as open to everyone, and owners see all their own
   * parts. For photos set to "after_match", a connection with any status but "accepted" still
   * gives false, as does having none. Any other visibility value is false for everybody else.
   */
  private shows(part: keyof Privacy, userId: string, viewerId: string): boolean {
    const visibility: Visibility = this.store.profiles.get(userId)?.privacy[part] ?? "everyone";
    if (userId === viewerId || visibility === "everyone") return true;
    return visibility === "after_match" && this.store.between(userId, viewerId)?.status === "accepted";
  }

  /**
   * Being online, or `answersAlone`, overrides the stored time with the present moment, so null is
   * left only for an offline member with no stored time.
   */
  private lastSeenAt({ id, answersAlone, lastSeenAt }: StoredMember): number | null {
    return answersAlone || this.portal.events.isOnline(id) ? Date.now() : lastSeenAt;
  }

  /**
   * The steps are rolling spans, not calendar days: someone seen late yesterday can still be
   * "today", three days ago is "week", and exactly seven days is already "long_ago". The online
   * test repeats the one in `lastSeenAt`, since a time alone does not say whether the member is
   * connected now.
   */
  private activity({ id, answersAlone }: StoredMember, seenAt: number | null): UnionCandidate["activity"] {
    if (answersAlone || this.portal.events.isOnline(id)) return "online";
    if (seenAt === null) return null;
    const age = Date.now() - seenAt;
    if (age < DAY_MS) return "today";
    return age < 7 * DAY_MS ? "week" : "long_ago";
  }
}

/** Whoever wants mutual interest only hears of no one-sided request. */
export function isToldOf({ toId, status, arrives }: StoredConnection, userId: string): boolean {
  // Only the recipient can be left untold: the sender passes the first test, and an accepted
  // connection is known to both sides.
  return toId !== userId || arrives || status === "accepted";
}

/**
 * Replaces the two member ids by a direction as seen by `userId`. Anyone who is not the sender
 * gets "incoming", so callers must pass one of the two sides.
 */
export function viewOf({ id, fromId, status, isSuperlike, message }: StoredConnection, userId: string) {
  const direction: "incoming" | "outgoing" = fromId === userId ? "outgoing" : "incoming";
  return { id, status, direction, isSuperlike, message };
}
