/** @jest-environment node */
import type { ChatConversation } from "@/chat/records";
import type {
  ConnectionRequestLists,
  GalleryState,
  PhotoUploadResult,
  RecommendationsPage,
  UnionProfileState,
  UnionUserCard,
} from "@/union/records";

import { type RunningPortal, startPortal } from "../../portal";
import { request, type Visitor, visit } from "../../visitors";

let portal: RunningPortal;

// One portal serves all the tests, as starting it for each isn't needed with the reset below.
beforeAll(async () => {
  portal = await startPortal();
});
// The tests reuse the same few members and count on their seeded state, so changes must not carry
// over from one to the next.
beforeEach(() => request(portal, "POST", "/demo/reset", {}));
afterAll(() => portal.close());

const FRIENDS = [{ type: "friendship", weight: 100 }];
/**
 * Thirty bytes with the marks of a WebP file, enough for the upload route to accept it as a
 * picture.
 */
const SMALL_WEBP = `RIFF0000WEBPVP8 ${"0".repeat(14)}`;

const as = (ids: string[], act: (...visitors: Visitor[]) => Promise<void>) => visit(portal, ids, act);
const swipe = (visitor: Visitor, toUserId: string, decision: string) =>
  visitor.send<{ matched: boolean }>("POST", "/union/swipes", { toUserId, decision });
/**
 * The large page matters where a member is expected to be absent: on a short page they could
 * merely have fallen off the end.
 */
const feedOf = async (visitor: Visitor, query = "") => {
  const { body } = await visitor.send<RecommendationsPage>(
    "GET",
    `/union/recommendations?pageSize=100&${query}`,
  );
  return body.items.map(({ user }) => user.id);
};
const requestsOf = async (visitor: Visitor) =>
  (await visitor.send<ConnectionRequestLists>("GET", "/union/connection-requests")).body;

/**
 * Asks for a single entry and takes it as the latest news.
 */
const newsOf = async (visitor: Visitor) =>
  (await visitor.send<{ items: unknown[] }>("GET", "/notifications/inbox?limit=1")).body.items[0];

describe("the profile", () => {
  it("comes into being with the first change, and counts what it has", () =>
    as(["tihon"], async (tihon) => {
      const read = async () => (await tihon.send<UnionProfileState>("GET", "/union/profile")).body;
      // Tihon is one of the outsiders of the seed, so he starts without a profile. Photos come
      // first among the gaps.
      expect(await read()).toMatchObject({ profile: null, completeness: { percent: 0, next: "photos" } });
      expect((await tihon.send("GET", "/union/recommendations")).status).toBe(404);

      const changes = { interests: ["киртан"], intentions: FRIENDS };
      await tihon.send("PUT", "/union/profile", changes);
      // The interests are left out here and still expected below, which shows that a save is
      // merged with what is stored. The goals are repeated because every save must carry them.
      await tihon.send("PUT", "/union/profile", { heightCm: 180, intentions: FRIENDS });
      // The status line is saved through the member's general profile, yet has to show up in this
      // one and count as filled.
      await tihon.send("PATCH", "/profile", { statusLine: "Рядом" });
      const { profile, completeness } = await read();
      expect(profile).toMatchObject({ ...changes, heightCm: 180, status: "Рядом" });
      // Filled are the interests, the goals, the height and the status: 4 of 17, rounded down to
      // 23.
      expect(completeness.percent).toBe(Math.floor((100 * 4) / 17));
    }));

  // The cases stop at different checks: the sum of the goals, the required goals, the strict
  // schema, the height limit and the age range of the merged profile.
  it.each([
    ["goals of 90 percent", { intentions: [{ type: "service", weight: 90 }] }],
    ["no goals", { heightCm: 180 }],
    ["an unknown field", { height: 180, intentions: FRIENDS }],
    ["a giant", { heightCm: 300, intentions: FRIENDS }],
    ["ages in the wrong order", { ageRangeMin: 40, ageRangeMax: 30, intentions: FRIENDS }],
  ])("refuses %s and keeps what was", (_what, patch) =>
    as(["anna"], async (anna) => {
      const before = await anna.send("GET", "/union/profile");
      expect((await anna.send("PUT", "/union/profile", patch)).status).toBe(400);
      // The whole answer is compared, so a partly saved patch would show, in the completeness too.
      expect((await anna.send("GET", "/union/profile")).body).toEqual(before.body);
    }),
  );

  it.each(["dasha", "pavel"])("lets %s keep the family goal, but not take it up again", (id) =>
    as([id], async (member) => {
      const save = async (intentions: unknown) =>
        (await member.send("PUT", "/union/profile", { intentions })).status;
      const family = [{ type: "family", weight: 100 }];
      // The awaits run from left to right. The first save finds the goal already stored, the
      // second takes it off, and the third counts as taking it up anew, which brings the age check
      // and the 400.
      expect([await save(family), await save(FRIENDS), await save(family)]).toEqual([200, 200, 400]);
    }),
  );
});

describe("the gallery", () => {
  // Builds the multipart body by hand. Lines end in CRLF, an empty line parts the headers from the
  // content, and the field name has to be "files", as the route takes no other.
  const upload = (visitor: Visitor, files: [name: string, type: string, content: string][]) => {
    const parts = files.map(([name, type, content]) =>
      [
        "--edge",
        `Content-Disposition: form-data; name="files"; filename="${name}"`,
        `Content-Type: ${type}`,
        "",
        content,
      ].join("\r\n"),
    );
    const headers = { "Content-Type": "multipart/form-data; boundary=edge" };
    return visitor.send<PhotoUploadResult>(
      "POST",
      "/profile/photos",
      [...parts, "--edge--", ""].join("\r\n"),
      headers,
    );
  };

  it("keeps new photos hidden until they are shown, in the order that was asked for", () =>
    as(["maria", "anna"], async (maria, anna) => {
      // The second file claims to be a JPEG but holds plain text. It must fail alone, without
      // stopping the one after it.
      const { body } = await upload(maria, [
        ["photo-1.webp", "image/webp", SMALL_WEBP],
        ["photo-2.jpg", "image/jpeg", "not a picture"],
        ["photo-3.webp", "image/webp", SMALL_WEBP],
      ]);
      expect(body.failed).toEqual([{ fileName: "photo-2.jpg", message: expect.stringMatching(/JPEG/) }]);
      // The two ids belong to photo-1 and photo-3, the files that were accepted.
      const [first = "", second = ""] = body.uploaded.map(({ photo }) => photo.id);
      // Reads Maria's card as Anna, since the owner's own gallery would list hidden photos as
      // well.
      const photosOnCard = async () =>
        (await anna.send<UnionUserCard>("GET", "/union/users/maria")).body.user.photos.map(({ id }) => id);
      expect(await photosOnCard()).toEqual([]);

      const order = (photoIds: string[]) =>
        maria.send<GalleryState>("PUT", "/profile/photos/order", { photoIds });
      // Maria's seeded gallery is empty, so these two photos are all of it, and an order naming
      // just one is refused.
      expect((await order([second])).status).toBe(409);
      expect((await order([second, first])).body.photos.map(({ id }) => id)).toEqual([second, first]);
      // The photos are shown in the opposite order to the gallery's, so the card below can't get
      // its order from the moment of publishing.
      for (const id of [first, second]) {
        await maria.send("PATCH", `/profile/photos/${id}`, { isPublic: true });
      }
      expect(await photosOnCard()).toEqual([second, first]);
      await maria.send("DELETE", `/profile/photos/${second}`);
      expect(await photosOnCard()).toEqual([first]);
    }));

  it("takes nothing more when it is full", () =>
    as(["alexandra"], async (alexandra) => {
      // The seeded gallery uses up the quota to the byte, so even 30 bytes are too many. The word
      // looked for stands in the message about space, not in the ones about type or size.
      const { body } = await upload(alexandra, [["photo-1.webp", "image/webp", SMALL_WEBP]]);
      expect(body).toMatchObject({ uploaded: [], failed: [{ message: expect.stringMatching(/места/) }] });
    }));
});

describe("decisions", () => {
  it("make two members who like each other friends who may write", () =>
    as(["ivan", "maria"], async (ivan, maria) => {
      // A superlike alone makes no match; it waits for Maria as a pending request.
      expect((await swipe(ivan, "maria", "superlike")).body).toEqual({ matched: false });
      expect((await requestsOf(maria)).incoming).toMatchObject([
        { user: { id: "ivan" }, status: "pending", isSuperlike: true },
      ]);
      expect((await maria.send("GET", "/union/connection-requests/counts")).body).toEqual({
        incomingPending: 1,
      });
      expect(await newsOf(maria)).toMatchObject({ category: "connections", url: "/union/likes" });
      // Whoever has been decided on leaves the feed.
      expect(await feedOf(ivan)).not.toContain("maria");

      // Liking back answers the pending request, and this time it is Ivan who gets the news.
      expect((await swipe(maria, "ivan", "like")).body).toEqual({ matched: true });
      expect(await newsOf(ivan)).toMatchObject({ category: "connections", url: "/union/connections" });
      const chat = await maria.send<ChatConversation>("POST", "/chat/conversations", {
        kind: "direct",
        userId: "ivan",
      });
      await maria.send("POST", `/chat/conversations/${chat.body.id}/messages`, { body: "Здравствуйте!" });
      // The message must reach Ivan as one from a friend, so no chat request may be waiting for
      // him.
      expect((await ivan.send("GET", "/chat/requests")).body).toEqual({ requests: [] });
    }));

  it("are taken back one by one, a repeated request counting once", () =>
    as(["ivan", "maria"], async (ivan, maria) => {
      const undo = async () => (await ivan.send("DELETE", "/union/swipes/last")).status;
      await swipe(ivan, "seeker-1", "pass");
      // The like is sent twice on purpose. A single undo must lift it, so that the next one
      // reaches the pass on seeker-1 and the third finds nothing.
      for (let attempt = 0; attempt < 2; attempt += 1) await swipe(ivan, "maria", "like");
      expect(await undo()).toBe(204);
      expect(await feedOf(ivan)).toContain("maria");
      // The request stays on Maria's list as cancelled; it isn't removed.
      expect((await requestsOf(maria)).incoming).toMatchObject([{ status: "cancelled" }]);
      expect(await feedOf(ivan)).not.toContain("seeker-1");
      expect(await undo()).toBe(204);
      expect(await feedOf(ivan)).toContain("seeker-1");
      expect(await undo()).toBe(409);

      // Her own like neither hinders the way back nor gets lost on it.
      await swipe(ivan, "maria", "pass");
      await swipe(maria, "ivan", "like");
      expect(await undo()).toBe(204);
      // With his pass taken back, her like stands again as a request waiting for Ivan.
      expect((await requestsOf(ivan)).incoming).toMatchObject([{ status: "pending" }]);
      // Maria takes her like back as well, so that the last part begins with no open like on
      // either side.
      await maria.send("DELETE", "/union/swipes/last");

      // Who has been answered stays connected.
      await swipe(ivan, "maria", "like");
      await swipe(maria, "ivan", "like");
      // His like was the latest decision, but it has been accepted by now, so the undo is refused
      // and the connection stays.
      expect(await undo()).toBe(409);
      expect((await requestsOf(ivan)).outgoing).toMatchObject([{ status: "accepted" }]);
    }));

  it("bring members back as far as they should", () =>
    as(["ivan"], async (ivan) => {
      // Four ways out of the feed, one for each seeker: a pass, a like, a request sent directly
      // and the archive.
      await swipe(ivan, "seeker-1", "pass");
      await swipe(ivan, "seeker-2", "like");
      await ivan.send("POST", "/union/connection-requests", { toUserId: "seeker-3" });
      await ivan.send("POST", "/union/archive/seeker-4");
      const shown = async (query: string) => {
        const ids = await feedOf(ivan, query);
        // Narrows the feed to the four seekers in question, so the other members don't matter.
        return [1, 2, 3, 4].filter((number) => ids.includes(`seeker-${number}`));
      };
      expect(await shown("")).toEqual([]);
      // Showing everyone lifts the decisions and the request but not the archive.
      expect(await shown("showAll=true")).toEqual([1, 2, 3]);
      await ivan.send("POST", "/union/swipes/new-cycle");
      // A new cycle brings back only the one who was passed over; the like and the request still
      // stand.
      expect(await shown("")).toEqual([1]);
      await ivan.send("DELETE", "/union/archive/seeker-4");
      expect(await shown("")).toEqual([1, 4]);
    }));

  it("reach only those who want to hear of them", () =>
    as(["ivan", "maria"], async (ivan, maria) => {
      // Adds the goals to each change, as a save without them is refused.
      const change = (patch: object) =>
        maria.send("PUT", "/union/profile", { ...patch, intentions: FRIENDS });
      await change({ requestsFromVerifiedOnly: true });
      expect((await swipe(ivan, "maria", "like")).status).toBe(403);
      // The refused like must leave no decision behind, or Maria would be gone from the feed.
      expect(await feedOf(ivan)).toContain("maria");

      // The first setting has to be switched off by name, since a save keeps what it doesn't
      // mention.
      await change({ requestsFromVerifiedOnly: false, contactMode: "mutual_only" });
      await swipe(ivan, "maria", "like");
      // Nothing may tell Maria of the like: neither her list of requests nor the connection on
      // Ivan's card. It still counts, though, as her own like makes a match at once.
      expect((await requestsOf(maria)).incoming).toEqual([]);
      expect((await maria.send<UnionUserCard>("GET", "/union/users/ivan")).body.connection).toBeNull();
      expect((await swipe(maria, "ivan", "like")).body).toEqual({ matched: true });
    }));
});

it("shows of a member what they allow, and more to whom they are connected with", () =>
  as(["ivan", "anna"], async (ivan, anna) => {
    // Uses each of the three levels, so that the checks before and after connecting can tell them
    // apart.
    const privacy = { photo: "after_match", age: "hidden", city: "everyone", contacts: "after_match" };
    const intentions = FRIENDS;
    await ivan.send("PUT", "/union/profile", { privacy, intentions });
    const seen = async () => (await anna.send<UnionUserCard>("GET", "/union/users/ivan")).body.user;
    // The avatar is withheld along with the photos.
    expect(await seen()).toMatchObject({ photos: [], avatarUrl: null, age: null, contacts: null });
    expect((await seen()).city).toBe("Санкт-Петербург");

    await swipe(anna, "ivan", "like");
    const [like] = (await requestsOf(ivan)).incoming;
    // Here the request is accepted by its id, not by liking back.
    await ivan.send("PATCH", `/union/connection-requests/${like?.id}/accept`);
    // Being connected opens what was set to "after_match", while the hidden age stays hidden.
    expect(await seen()).toMatchObject({
      age: null,
      contacts: { messengers: { telegram: "@ivan_mridanga" } },
    });
    // Ivan's seeded gallery has three photos, all of them public.
    expect((await seen()).photos).toHaveLength(3);

    await ivan.send("PUT", "/union/profile", { isActive: false, intentions });
    // An inactive profile is gone even for a member connected with him, but he can still open it
    // himself.
    expect((await anna.send("GET", "/union/users/ivan")).status).toBe(404);
    expect((await ivan.send("GET", "/union/users/ivan")).status).toBe(200);
  }));

it("keeps two members apart everywhere once one has blocked the other", () =>
  as(["anna", "ivan"], async (anna, ivan) => {
    // The like is sent before the block, so that the check of outgoing requests below has
    // something that must disappear.
    await swipe(ivan, "anna", "like");
    await anna.send("POST", "/union/users/ivan/block");

    const room = "/chat/conversations/anna-ivan";
    // The four answers come in this order: the card, the person in the chat, a message and a call.
    // The first two deny that the person exists, the last two refuse to write or ring.
    const refusals = async (visitor: Visitor, otherId: string) => [
      (await visitor.send("GET", `/union/users/${otherId}`)).status,
      (await visitor.send("GET", `/chat/people/users/${otherId}`)).status,
      (await visitor.send("POST", `${room}/messages`, { body: "Привет" })).status,
      (await visitor.send("POST", "/chat/calls", { conversationId: "anna-ivan", kind: "audio" })).status,
    ];
    // The block works both ways, so the one who set it is refused just the same.
    expect(await refusals(anna, "ivan")).toEqual([404, 404, 403, 403]);
    expect(await refusals(ivan, "anna")).toEqual([404, 404, 403, 403]);
    // Ivan is told over the live channel that the conversation is closed to writing, without
    // having to ask.
    expect(await ivan.hear("conversation.upserted")).toMatchObject({ conversation: { canWrite: false } });
    const found = await ivan.send<{ items: unknown[] }>(
      "GET",
      `/chat/people/search?q=${encodeURI("Мадхави")}`,
    );
    expect(found.body.items).toEqual([]);
    expect((await requestsOf(ivan)).outgoing).toEqual([]);

    // Lifting the block brings Ivan back into the feed and opens the old conversation again.
    await anna.send("DELETE", "/union/users/ivan/block");
    expect(await feedOf(anna)).toContain("ivan");
    expect((await anna.send("POST", `${room}/messages`, { body: "Простите" })).status).toBe(200);
  }));
