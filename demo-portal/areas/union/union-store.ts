import type { StoredMember } from "../../members";
import type { Portal } from "../../portal";

import { toDraft } from "@/union/profile/profile-draft";
import type { GalleryPhoto, UnionDecision, UnionPhoto, UnionProfile } from "@/union/records";

/** The rest of the profile is the member's own: one text in both places. */
export type StoredProfile = Omit<UnionProfile, "about" | "status">;
export type StoredPhoto = Pick<GalleryPhoto, "id" | "isPublic" | "sizeBytes"> & {
  file: string;
  thumbnail: string | null;
};

/** Two members have one between them. */
export type StoredConnection = {
  readonly id: string;
  readonly fromId: string;
  readonly toId: string;
  readonly status: "pending" | "accepted" | "declined" | "cancelled";
  readonly isSuperlike: boolean;
  readonly message: string | null;
  readonly createdAt: string;
  readonly respondedAt: string | null;
  /** False when its receiver hears of mutual interest only. */
  readonly arrives: boolean;
};

/** A decision from the deck, and what it took the place of. */
export type Swipe = {
  userId: string;
  decision: UnionDecision;
  matched: boolean;
  before: { decision: UnionDecision | null; connection: StoredConnection | null };
  /** The request between the two as the decision left it. */
  connection: StoredConnection | null;
};

/** What matchmaking knows of its members, each list by the member whose it is. */
export class UnionStore {
  /** The newest profile last. */
  profiles = new Map<string, StoredProfile>();
  /** In the order of each gallery. */
  galleries = new Map<string, StoredPhoto[]>();
  decisions = new Lists<Map<string, UnionDecision>>(() => new Map());
  /** The latest last. */
  swipes = new Lists<Swipe[]>(() => []);
  archives = new Lists<Set<string>>(() => new Set());
  favorites = new Lists<Set<string>>(() => new Set());
  boostedUntil = new Map<string, number>();
  private connections = new Map<string, StoredConnection>();

  constructor(private readonly portal: Portal) {}

  clear(): void {
    for (const lists of [
      this.profiles,
      this.galleries,
      this.decisions,
      this.swipes,
      this.archives,
      this.favorites,
      this.boostedUntil,
      this.connections,
    ]) {
      lists.clear();
    }
  }

  /** Null for whoever has made none. */
  profileOf(member: StoredMember): UnionProfile | null {
    const profile = this.profiles.get(member.id);
    return profile ? { ...profile, about: member.about, status: member.statusLine } : null;
  }

  galleryOf(userId: string): StoredPhoto[] {
    return this.galleries.get(userId) ?? [];
  }

  publicPhotosOf(userId: string): UnionPhoto[] {
    return this.galleryOf(userId)
      .filter(({ isPublic }) => isPublic)
      .map((photo) => this.photo(photo))
      .map(({ id, url, thumbUrl }) => ({ id, url, thumbUrl }));
  }

  photo({ id, isPublic, sizeBytes, file, thumbnail }: StoredPhoto): GalleryPhoto {
    const { files } = this.portal;
    return {
      id,
      isPublic,
      sizeBytes,
      url: files.url(file),
      thumbUrl: thumbnail === null ? null : files.url(thumbnail),
    };
  }

  connectionsOf(userId: string): StoredConnection[] {
    return [...this.connections.values()].filter(({ fromId, toId }) => [fromId, toId].includes(userId));
  }

  between(one: string, other: string): StoredConnection | null {
    return this.connections.get(pairOf(one, other)) ?? null;
  }

  connect(connection: StoredConnection): void {
    this.connections.set(pairOf(connection.fromId, connection.toId), connection);
  }

  /** The two are strangers again, whoever of them had decided what. */
  part(one: string, other: string): void {
    this.connections.delete(pairOf(one, other));
    for (const [userId, otherId] of [
      [one, other],
      [other, one],
    ] as const) {
      this.decisions.of(userId).delete(otherId);
      this.favorites.of(userId).delete(otherId);
      this.swipes.set(
        userId,
        this.swipes.of(userId).filter((swipe) => swipe.userId !== otherId),
      );
    }
  }
}

/** A list for each member, made when first asked for. */
class Lists<List> extends Map<string, List> {
  constructor(private readonly create: () => List) {
    super();
  }

  of(userId: string): List {
    const known = this.get(userId);
    if (known !== undefined) return known;
    const created = this.create();
    this.set(userId, created);
    return created;
  }
}

function pairOf(one: string, other: string): string {
  return [one, other].sort().join(" ");
}

export function newProfile(): StoredProfile {
  const { about: _about, status: _status, ...fields } = toDraft(null, { about: null, statusLine: null });
  return { ...fields, intentions: [] };
}
