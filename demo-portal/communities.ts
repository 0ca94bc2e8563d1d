export type CommunityRole = "owner" | "admin" | "moderator" | "member";

export type StoredCommunity = {
  id: string;
  name: string;
  kind: "yatra" | "temple" | "ashram" | "nama_hatta" | "farm" | "club" | "center" | "project";
  city: string | null;
  isVerified: boolean;
  /** "active" once the portal has confirmed it. */
  status: "active" | "pending";
  members: Map<string, CommunityRole>;
};

export class Communities {
  private communities: StoredCommunity[] = [];

  reset(kind: "full" | "empty"): void {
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
    return this.communities.filter((community) => community.members.has(userId));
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
  ];
}
