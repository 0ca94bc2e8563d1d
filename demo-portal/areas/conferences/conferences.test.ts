/** @jest-environment node */
import { type RunningPortal, startPortal } from "../../portal";
import { request, type Visitor, visit } from "../../visitors";
import { SEEDED_TOKENS } from "./seeded-links";

import type { ChatConversation } from "@/chat/records";
import type {
  ConferenceEntry,
  ConferenceInvite,
  ConferenceRoom,
} from "@/group-calls/conferences/conference-records";
import { parseConferenceToken } from "@/group-calls/conferences/conference-token";

/**
 * One server serves all the tests here; the reset before each test keeps rooms and memberships
 * made by one from reaching the next.
 */
let portal: RunningPortal;

beforeAll(async () => {
  portal = await startPortal();
});
beforeEach(() => request(portal, "POST", "/demo/reset", {}));
afterAll(() => portal.close());

const links = "/chat/conference/links";
const tokenOf = ({ url }: ConferenceRoom) => parseConferenceToken(url) ?? "";
const invite = (visitor: Visitor, token: string) =>
  visitor.send<ConferenceInvite>("GET", `${links}/${token}`);
/**
 * The type includes `message` because the same helper is used for refused joins, whose body
 * carries the reason.
 */
const join = (visitor: Visitor, token: string) =>
  visitor.send<ConferenceEntry & { message: string }>("POST", `${links}/${token}/join`);

it("opens a room whose link lets in whoever has it", () =>
  visit(portal, ["anna", "oleg"], async (anna, oleg) => {
    const { body: room } = await anna.send<ConferenceRoom>("POST", "/chat/conference");
    expect(room).toMatchObject({
      state: "open",
      canManage: true,
      callLive: false,
      maxParticipants: 4,
      seatsTaken: 1,
    });
    expect(room.url).toBe(`${portal.origin}/j/${tokenOf(room)}`);
    // Some of the link's life has passed by the time of this check, so it asks for more than 11.9
    // hours, or 42,840,000 ms, and not for an exact value.
    expect(Date.parse(room.expiresAt) - Date.now()).toBeGreaterThan(11.9 * 60 * 60 * 1000);

    // No authorization is sent here. An outsider who is signed in must get the same invitation,
    // which the line with `oleg` checks.
    const guest = await request<ConferenceInvite>(portal, "GET", `${links}/${tokenOf(room)}`);
    const invited = { host: { name: "Анна Мадхави" }, seatsTaken: 1, denial: "", alreadyMember: false };
    expect(guest.body).toMatchObject(invited);
    expect((await invite(oleg, tokenOf(room))).body).toMatchObject(invited);
    // A member whose token has run out must not pass for a guest.
    const spent = { Authorization: "Bearer spent" };
    expect((await request(portal, "GET", `${links}/${tokenOf(room)}`, undefined, spent)).status).toBe(401);

    // Starting a call is what turns `callLive` true in the checks that follow.
    await anna.send("POST", "/chat/group-calls", { conversationId: room.conversationId });
    // Joining twice must give the same answer and take one seat: the counts below stay at 2.
    for (let times = 0; times < 2; times += 1) {
      expect((await join(oleg, tokenOf(room))).body).toEqual({ conversationId: room.conversationId });
    }
    const told = (await oleg.hear("conversation.upserted")).conversation as ChatConversation;
    expect(told).toMatchObject({
      id: room.conversationId,
      isConference: true,
      canWrite: true,
      membersCount: 2,
    });
    expect((await invite(oleg, tokenOf(room))).body).toMatchObject({ callLive: true, alreadyMember: true });
    const { body: seen } = await oleg.send<ConferenceRoom>("GET", `/chat/conference/${room.conversationId}`);
    // Everything not overridden here has to equal the room as first returned, so joining and
    // calling must leave the link and its expiry unchanged.
    expect(seen).toEqual({ ...room, canManage: false, callLive: true, seatsTaken: 2 });
  }));

it("closes the entry and replaces the link, for those who may", () =>
  visit(portal, ["anna", "ivan", "maria"], async (anna, ivan, maria) => {
    const act = (visitor: Visitor, action: string) =>
      visitor.send<ConferenceRoom>("POST", `/chat/conference/thursday/${action}`);
    const token = SEEDED_TOKENS.thursday ?? "";
    // Ivan is in the conference without the right to manage it, and Maria is not in it; both get
    // 403.
    expect([(await act(ivan, "revoke")).status, (await act(maria, "link")).status]).toEqual([403, 403]);

    expect((await act(anna, "revoke")).body.state).toBe("revoked");
    // The reason shown on the invitation must be the very text with which joining is refused.
    const { denial } = (await invite(maria, token)).body;
    expect(denial).not.toBe("");
    expect(await join(maria, token)).toMatchObject({ status: 403, body: { message: denial } });
    // Those who are in stay, and find back.
    expect((await join(ivan, token)).body).toEqual({ conversationId: "thursday" });

    // A new link also lifts the revocation. The old token then leads nowhere, so it gives 404 and
    // not a denial.
    const { body: renewed } = await act(anna, "link");
    expect(renewed.state).toBe("open");
    expect((await invite(maria, token)).status).toBe(404);
    expect((await join(maria, tokenOf(renewed))).status).toBe(200);
  }));

it("has a conference of every sort", () =>
  visit(portal, ["maria"], async (maria) => {
    const { thursday = "", evening = "", duty = "", planning = "", letters = "" } = SEEDED_TOKENS;
    const seen = async (token: string) => {
      const { callLive, denial } = (await invite(maria, token)).body;
      return [callLive, denial === ""];
    };
    // Each pair is whether a call is live and whether Maria may enter. `Promise.all` keeps the
    // order of the tokens, so the rows stand for open, live, full, revoked and expired.
    expect(await Promise.all([thursday, evening, duty, planning, letters].map(seen))).toEqual([
      [false, true],
      [true, true],
      [false, false],
      [false, false],
      [false, false],
    ]);
    expect((await invite(maria, "x".repeat(32))).status).toBe(404);
  }));
