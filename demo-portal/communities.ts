/*
 * Keeps the demo portal's communities in memory, in one array that the queries scan in the order
 * of adding. reset replaces that array with a fresh seed or an empty one, so the queries find
 * nothing until it or add has run. Queries hand out the stored objects themselves, not copies, so
 * a change made to one of them shows in later answers.
 */
import type { CommunityKind } from "@/contracts/catalogue";

export type CommunityRole = "owner" | "admin" | "moderator" | "member";

export type StoredCommunity = {
  id: string;
  name: string;
  kind: CommunityKind;
  city: string | null;
  isVerified: boolean;
  /** "active" once the portal has confirmed it. */
  status: "active" | "pending";
  members: Map<string, CommunityRole>;
  /** Whose main community it is. */
  primaryFor?: ReadonlySet<string>;
  /** Who asked to join. */
  applicants?: ReadonlySet<string>;
};

export class Communities {
  private communities: StoredCommunity[] = [];

  reset(kind: "full" | "empty"): void {
    // seedCommunities builds new Maps and Sets at each call, so roles or applicants changed in the
    // meantime don't outlive a full reset.
    this.communities = kind === "full" ? seedCommunities() : [];
  }

  find(id: string): StoredCommunity | null {
    return this.communities.find((community) => community.id === id) ?? null;
  }

  /** Those that everyone sees. */
  confirmed(): StoredCommunity[] {
    return this.communities.filter(({ status }) => status === "active");
  }

  of(userId: string): StoredCommunity[] {
    // Any role counts and pending communities are included: in the full seed "anna" gets lotus,
    // tulasi, dawn and ganga, but not yasnaya, where she is only an applicant.
    return this.communities.filter((community) => community.members.has(userId));
  }

  appliedToBy(userId: string): StoredCommunity[] {
    // Without an applicants set the result is undefined, which filter takes as no.
    return this.communities.filter((community) => community.applicants?.has(userId));
  }

  add(community: StoredCommunity): void {
    this.communities.push(community);
  }
}

function seedCommunities(): StoredCommunity[] {
  return [
    {
      id: "lotus",
      name: "Община «Лотос»",
      kind: "yatra",
      city: "Москва",
      isVerified: true,
      status: "active",
      members: new Map([
        ["anna", "owner"],
        ["ivan", "admin"],
        ["maria", "member"],
        ["nadezhda", "member"],
      ]),
      primaryFor: new Set(["anna", "ivan"]),
    },
    {
      id: "tulasi",
      name: "Сад Туласи",
      kind: "farm",
      city: "Казань",
      isVerified: false,
      status: "active",
      members: new Map([
        ["maria", "owner"],
        ["anna", "admin"],
      ]),
    },
    {
      id: "dawn",
      name: "Клуб «Рассвет»",
      kind: "club",
      city: null,
      isVerified: false,
      status: "pending",
      members: new Map([["anna", "owner"]]),
    },
    {
      id: "ganga",
      name: "Культурный центр ведического наследия и традиционной музыки «Берега священной Ганги»",
      kind: "center",
      city: "Петропавловск-Камчатский",
      isVerified: true,
      status: "active",
      members: new Map([
        ["member-1", "owner"],
        ["anna", "moderator"],
      ]),
    },
    {
      id: "yasnaya",
      name: "Ашрам «Ясная роща»",
      kind: "ashram",
      city: "Пушкин",
      isVerified: true,
      status: "active",
      members: new Map([["member-2", "owner"]]),
      applicants: new Set(["anna"]),
    },
  ];
}
