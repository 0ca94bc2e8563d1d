/** @jest-environment node */
import type { ChatConversationDetail } from "@/chat/records";
import type { GroupCall, GroupSignal } from "@/group-calls/group-call-records";

import { type RunningPortal, startPortal } from "../../portal";
import { request, type Visitor, visit } from "../../visitors";

/**
 * Short enough to wait out in a test, yet well above the 100 ms between the heartbeats sent below.
 */
const ABSENCE_MS = 1500;

let portal: RunningPortal;

// One portal serves all the tests here, so the reset before each of them is what keeps their calls
// apart.
beforeAll(async () => {
  portal = await startPortal({ absenceMs: ABSENCE_MS });
});
beforeEach(() => request(portal, "POST", "/demo/reset", {}));
afterAll(() => portal.close());

const calls = "/chat/group-calls";
/**
 * Gives the body without looking at the status, so it suits starts that are expected to succeed;
 * refusals are tested through send itself.
 */
const start = async (visitor: Visitor, conversationId = "reading") =>
  (await visitor.send<GroupCall>("POST", calls, { conversationId, kind: "audio" })).body;
const post = <Body = { message: string }>(
  visitor: Visitor,
  { id }: GroupCall,
  action: string,
  body?: unknown,
) => visitor.send<Body>("POST", `${calls}/${id}/${action}`, body);
/**
 * Without a conversation the portal answers with the call that the visitor sits in, and with one
 * it answers with the call running there, whether or not the visitor takes part.
 */
const activeOf = async (visitor: Visitor, conversationId?: string) => {
  const query = conversationId === undefined ? "" : `?conversationId=${conversationId}`;
  return (await visitor.send<{ call: GroupCall | null }>("GET", `${calls}/active${query}`)).body.call;
};
const people = (call: GroupCall | null) => call?.participants.map(({ user }) => user.id);
/**
 * Signals and messages carry no call and are passed over, so this is the latest state of a call
 * that the visitor was told of.
 */
const lastCall = (visitor: Visitor) => visitor.events.filter(({ call }) => call).at(-1);

it("tells the whole group of a call from its start to its end", () =>
  visit(portal, ["anna", "maria", "maria", "ivan"], async (anna, maria, mariasOther, ivan) => {
    const call = await start(anna);
    expect(call).toMatchObject({
      conversationId: "reading",
      status: "live",
      maxParticipants: 4,
      maxVideoParticipants: 3,
    });
    // toEqual compares whole participants, so heardAt would fail the test if it slipped out of the
    // portal. Anna is host as the first to take part.
    expect(call.participants).toEqual([
      {
        user: expect.objectContaining({ id: "anna" }),
        joinedAt: expect.any(String),
        muted: false,
        video: false,
        screen: false,
        host: true,
      },
    ]);
    // Maria isn't in the call yet and has two devices: the event goes to every member of the
    // group, and to each of their streams.
    for (const device of [anna, maria, mariasOther]) {
      expect(await device.hear("group-call.updated")).toEqual({ type: "group-call.updated", call });
    }
    expect((await maria.hear("message.created")).message?.attachments[0]).toMatchObject({
      kind: "call",
      sourceService: "chat-group-call",
      sourceId: call.id,
      durationSec: null,
    });
    expect(await activeOf(maria, "reading")).toEqual(call);
    // Maria can see the call in the conversation but has no seat, so there is none that she is in.
    expect(await activeOf(maria)).toBeNull();

    // To start where a call runs is to join it, and to join twice changes nothing.
    const joined = await start(maria);
    expect([joined.id, people(joined)]).toEqual([call.id, ["anna", "maria"]]);
    expect((await post(maria, call, "join")).body).toEqual(joined);
    expect(await activeOf(maria)).toEqual(joined);

    // The call outlives the one who started it, and ends with the second leave, when no seat is
    // left.
    expect((await post(anna, call, "leave")).status).toBe(204);
    expect(people(await activeOf(anna, "reading"))).toEqual(["maria"]);
    expect((await post(maria, call, "leave")).status).toBe(204);
    const ended = { id: call.id, status: "ended", participants: [] };
    expect((await anna.hear("group-call.ended")).call).toMatchObject(ended);
    // Both have gone by now, yet the card counts two, because it tells of all who took part.
    expect((await anna.hear("message.updated")).message?.attachments[0]).toMatchObject({
      durationSec: expect.any(Number),
      subtitle: expect.stringMatching(/ с · 2 участника$/),
    });
    expect(await activeOf(anna, "reading")).toBeNull();

    // What a phone says too late is no error, but it can't come back.
    expect((await post(maria, call, "leave")).status).toBe(204);
    // An ended call can still be found by its members, so a late heartbeat gets its final state
    // instead of a 404.
    expect((await post(maria, call, "heartbeat")).body).toMatchObject(ended);
    expect((await post(maria, call, "join")).status).toBe(409);
    // Ivan isn't in this group, and so hears neither of the call nor of its message.
    expect(ivan.events).toEqual([]);
  }));

it("has four seats, three pictures and one screen", () =>
  visit(portal, ["anna", "ivan", "maria", "nadezhda", "yan"], async (anna, ivan, maria, nadezhda, yan) => {
    // Five members with Anna, one more than there are seats.
    const group = { kind: "group", title: "Пятеро", memberIds: ["ivan", "maria", "nadezhda", "yan"] };
    const { body } = await anna.send<ChatConversationDetail>("POST", "/chat/conversations", group);
    const call = await start(anna, body.id);
    // Turns an answer into one word or the refusal's text, so that several changes can be compared
    // in one line.
    const say = async (visitor: Visitor, state: unknown) => {
      const { status, body: refusal } = await post(visitor, call, "state", state);
      return status === 204 ? "done" : refusal.message;
    };
    const stateOf = async (id: string) =>
      (await activeOf(anna, body.id))?.participants.find(({ user }) => user.id === id);

    for (const visitor of [ivan, maria, nadezhda])
      expect((await post(visitor, call, "join")).status).toBe(200);
    // Yan is the fifth. Starting a call in the same group is joining the live one, so the next
    // request meets the same limit.
    expect((await post(yan, call, "join")).body.message).toBe("В звонке уже 4 человека");
    expect((await yan.send("POST", calls, { conversationId: body.id })).status).toBe(409);
    expect(await say(yan, { muted: true })).toBe("Вы не в этом звонке");

    // Ivan's camera was off, but his screen turns video on as well, so two of the three places are
    // taken now.
    expect([await say(anna, { video: true }), await say(ivan, { screen: true })]).toEqual(["done", "done"]);
    expect(await stateOf("ivan")).toMatchObject({ video: true, screen: true });
    // A screen that is already shown is checked before the free places, so Anna learns whose it
    // is.
    expect(await say(anna, { screen: true })).toBe("Экран показывает Иван Петров");
    // Maria takes the third place, and Nadezhda's camera is refused next.
    expect(await say(maria, { video: true })).toBe("done");
    expect(await say(nadezhda, { video: true })).toBe("В групповом видео могут участвовать трое");

    // Ivan's place passes from the screen back to the camera. Nobody shares any more, but three
    // pictures remain, so Nadezhda's screen now fails for want of a place.
    expect(await say(ivan, { screen: false, video: true })).toBe("done");
    expect(await stateOf("ivan")).toMatchObject({ video: true, screen: false });
    expect(await say(nadezhda, { screen: true })).toBe(
      "Все места под видео заняты — экран занимает место камеры",
    );
    // Whoever has a place can give it to the screen.
    expect(await say(maria, { screen: true })).toBe("done");
    // Frees one of the three places, which Nadezhda's camera then takes. Muting her afterwards
    // must leave that camera on.
    expect(await say(maria, { screen: false, video: false })).toBe("done");
    expect([await say(nadezhda, { video: true }), await say(nadezhda, { muted: true })]).toEqual([
      "done",
      "done",
    ]);
    expect(await stateOf("nadezhda")).toMatchObject({ video: true, muted: true });
  }));

it("relays signals to their receiver alone, and drops those of whoever leaves", () =>
  visit(portal, ["anna", "ivan", "maria"], async (anna, ivan, maria) => {
    const call = await start(anna, "festival");
    await post(ivan, call, "join");
    await post(maria, call, "join");
    const signal = { kind: "media", media: { video: false } };
    const tell = async (from: Visitor, toUserId: string, clientSignalId: string) =>
      (await post(from, call, "signal", { toUserId, signal, clientSignalId })).status;
    const caughtUp = async (visitor: Visitor, after = 0) =>
      (await visitor.send<{ signals: GroupSignal[] }>("GET", `${calls}/${call.id}/signals?after=${after}`))
        .body.signals;

    // The third signal repeats the id "1": it is answered like the others but not stored again, so
    // Ivan's signals take the numbers 1 and 2, and Maria's takes 3.
    for (const id of ["1", "2", "1"]) expect(await tell(ivan, "anna", id)).toBe(204);
    expect(await tell(maria, "anna", "3")).toBe(204);
    expect(await tell(anna, "maria", "4")).toBe(204);
    const fromIvan = [1, 2].map((seq) => ({ seq, fromUserId: "ivan", signal }));
    const fromMaria = { seq: 3, fromUserId: "maria", signal };
    expect(await caughtUp(anna)).toEqual([...fromIvan, fromMaria]);
    // after leaves out the number it names: with 2, the signals 1 and 2 are skipped and 3 comes
    // back.
    expect(await caughtUp(anna, 2)).toEqual([fromMaria]);
    expect(await anna.hear("group-call.signal")).toEqual({
      type: "group-call.signal",
      callId: call.id,
      ...fromIvan[0],
    });
    // The sender gets no copy of what they sent.
    expect(ivan.events.some(({ type }) => type === "group-call.signal")).toBe(false);

    await post(ivan, call, "leave");
    // Writing to somebody who has left is quietly accepted, while writing from outside the call is
    // refused.
    expect([await tell(anna, "ivan", "5"), await tell(ivan, "anna", "6")]).toEqual([204, 409]);
    // Leaving clears what Ivan had sent to Anna, too, and keeps what came from Maria.
    expect([await caughtUp(ivan), await caughtUp(anna)]).toEqual([[], [fromMaria]]);
    await post(ivan, call, "join");
    await tell(ivan, "anna", "7");
    // The number goes on from 3 although 1 and 2 were dropped, so a reader who asks for what came
    // after 3 misses nothing. Anna's signal to Maria took none of Anna's own numbers.
    expect(await caughtUp(anna)).toEqual([fromMaria, { seq: 4, fromUserId: "ivan", signal }]);
  }));

it("drops those who are silent, removed, or dropped by the switch", () =>
  visit(portal, ["anna", "ivan", "maria"], async (anna, ivan, maria) => {
    const call = await start(anna, "festival");
    await post(ivan, call, "join");
    await post(maria, call, "join");
    // Each round is also Anna's heartbeat, which keeps her seated while the others fall silent.
    // The limit of 3000 ms leaves room for 1500 ms of silence and up to a second until the next
    // check.
    const isLeftWith = async (...ids: string[]) => {
      for (const startedAt = Date.now(); Date.now() - startedAt < 2 * ABSENCE_MS;) {
        const { body } = await post<GroupCall>(anna, call, "heartbeat");
        if (people(body)?.join() === ids.join()) return body;
        await new Promise((done) => setTimeout(done, 100));
      }
      throw new Error(`Still there: ${people(await activeOf(anna))?.join()}`);
    };

    // The switch acts at once, so Maria is gone while Ivan's last sign is still fresh enough to
    // keep him.
    await request(portal, "POST", "/demo/state", { dropParticipant: "maria" });
    await isLeftWith("anna", "ivan");
    expect(lastCall(maria)).toMatchObject({ type: "group-call.updated", call: { id: call.id } });

    // Only those who are heard of stay.
    expect((await isLeftWith("anna")).status).toBe("live");

    // Ivan comes back with a fresh seat, and then loses his membership rather than his connection.
    await post(ivan, call, "join");
    await anna.send("DELETE", "/chat/conversations/festival/members/ivan");
    await isLeftWith("anna");
    // Joining had told Ivan of a call with both of them in it, so a list with Anna alone shows
    // that he heard of his own removal, though no longer a member.
    expect(people(lastCall(ivan)?.call as GroupCall)).toEqual(["anna"]);
  }));

it("puts nobody through who doesn't belong there", () =>
  visit(portal, ["anna", "tihon", "ivan"], async (anna, tihon, ivan) => {
    const call = await start(anna, "festival");
    const refusalOf = async (visitor: Visitor, conversationId: string) =>
      (await visitor.send("POST", calls, { conversationId, kind: "audio" })).status;
    // In turn: no right to call there, a conversation of two, another that isn't a group, and a
    // group whose running call is full.
    expect([
      await refusalOf(tihon, "festival"),
      await refusalOf(anna, "anna-ivan"),
      await refusalOf(anna, "lotus-news"),
      await refusalOf(ivan, "morning"),
    ]).toEqual([403, 400, 400, 409]);

    // The call is looked up before the body is read, so even state and signal, sent here with an
    // empty body, answer 404 and not 400.
    for (const action of ["join", "leave", "heartbeat", "state", "signal"]) {
      expect([action, (await post(tihon, call, action, {})).status]).toEqual([action, 404]);
    }
    expect((await tihon.send("GET", `${calls}/${call.id}/signals?after=0`)).status).toBe(404);
    expect([await activeOf(anna, "anna-ivan"), await activeOf(anna, "news")]).toEqual([null, null]);

    // A member of the group who isn't in the call sees it, and adds nobody.
    expect(people((await post<GroupCall>(ivan, call, "heartbeat")).body)).toEqual(["anna"]);
    expect((await post(ivan, call, "leave")).status).toBe(204);
  }));

it("has calls that run already, by members who stay", () =>
  visit(portal, ["anna"], async (anna) => {
    const [one, three, four] = [
      await activeOf(anna, "samples"),
      await activeOf(anna, "kirtan"),
      await activeOf(anna, "morning"),
    ];
    expect([one, three, four].map((call) => call?.participants.length)).toEqual([1, 3, 4]);
    // Whoever shows the screen counts among the pictures as well, so all three have video on.
    expect(three?.participants.map(({ screen, video }) => [screen, video])).toContainEqual([true, true]);
    expect(three?.participants.every(({ video }) => video)).toBe(true);

    // 2700 ms is more than the allowed silence of 1500 ms and the second between checks together.
    // These members send no heartbeats, so they stay because the portal holds their seats.
    await new Promise((done) => setTimeout(done, ABSENCE_MS + 1200));
    expect(await activeOf(anna, "kirtan")).toEqual(three);
    // Whoever goes into another call leaves the first.
    await start(anna, "samples");
    // Joining here gives up the seat taken a line before: the first call is back to what it was,
    // and the second has its three members and Anna.
    await start(anna, "kirtan");
    expect([await activeOf(anna, "samples"), people(await activeOf(anna))?.length]).toEqual([one, 4]);
  }));
