/** @jest-environment node */
import type { ChatCall, ChatCallStatus, RelayedSignal } from "@/calls/call-records";
import type { ChatConversationDetail } from "@/chat/records";

import { type RunningPortal, startPortal } from "../../portal";
import { request, type Visitor, visit } from "../../visitors";

/**
 * Short enough for a test to wait until a call is really missed.
 */
const RING_MS = 1000;

let portal: RunningPortal;

beforeAll(async () => {
  portal = await startPortal({ ringMs: RING_MS });
});
// All tests share one portal. The reset clears away calls of the test before, which would
// otherwise leave Anna and Ivan busy.
beforeEach(() => request(portal, "POST", "/demo/reset", {}));
afterAll(() => portal.close());

/**
 * Returns the body without looking at the status code, so a refused call shows up only in later
 * expectations.
 */
async function ring(caller: Visitor, conversationId = "anna-ivan"): Promise<ChatCall> {
  return (await caller.send<ChatCall>("POST", "/chat/calls", { conversationId, kind: "audio" })).body;
}

const post = async (visitor: Visitor, call: ChatCall, action: string, body?: unknown) =>
  (await visitor.send("POST", `/chat/calls/${call.id}/${action}`, body)).status;

const activeOf = async (visitor: Visitor) =>
  (await visitor.send<{ call: ChatCall | null }>("GET", "/chat/calls/active")).body.call;

// Naming Ivan twice opens two visitors for the same member, which stand for two of his devices.
it("rings on every device of both, and is answered on one", () =>
  visit(portal, ["anna", "ivan", "ivan"], async (anna, ivan, ivansOther) => {
    const call = await ring(anna);
    expect(call).toMatchObject({ status: "ringing", caller: { id: "anna" }, callee: { id: "ivan" } });
    for (const device of [anna, ivan, ivansOther]) {
      expect(await device.hear("call.ringing")).toEqual({ type: "call.ringing", call });
    }
    expect(await activeOf(ivan)).toEqual(call);

    // Anna can't answer her own call, and Ivan's second device comes too late; both get 409, while
    // the first device gets 204.
    expect(await post(anna, call, "accept")).toBe(409);
    expect(await post(ivan, call, "accept")).toBe(204);
    expect(await post(ivansOther, call, "accept")).toBe(409);
    // Another device that still rang may say no: the member talks on.
    expect(await post(ivansOther, call, "decline")).toBe(204);
    expect((await ivansOther.hear("call.accepted")).call).toMatchObject({ id: call.id, status: "accepted" });
    expect(await activeOf(anna)).toMatchObject({ status: "accepted", endedAt: null });

    // The incoming push expires 1000 ms after the call's creation. The second push lets the device
    // that didn't answer stop ringing.
    expect(ivan.pushes.map(({ data }) => data)).toEqual([
      {
        type: "call.incoming",
        callId: call.id,
        conversationId: "anna-ivan",
        kind: "audio",
        callerName: "Анна Мадхави",
        callerAvatarUrl: call.caller.avatarUrl,
        expiresAt: new Date(Date.parse(call.createdAt) + RING_MS).toISOString(),
      },
      { type: "call.ended", callId: call.id, reason: "answered_elsewhere" },
    ]);
    // Pushes about calls go to the callee alone; the caller hears by the event stream.
    expect(anna.pushes).toEqual([]);
  }));

type Step = [who: "anna" | "ivan", action: string, body?: unknown];
/**
 * Each row gives the expected status and the steps that lead to it. No steps at all means that the
 * ringing time runs out. The same "end" gives declined, cancelled, ended or failed, depending on
 * who sends it, whether the call was accepted, and the reason.
 */
const ENDS: [status: ChatCallStatus, steps: Step[]][] = [
  ["missed", []],
  ["declined", [["ivan", "decline"]]],
  ["declined", [["ivan", "end", { reason: "hangup" }]]],
  ["cancelled", [["anna", "end", { reason: "hangup" }]]],
  [
    "ended",
    [
      ["ivan", "accept"],
      ["anna", "end"],
    ],
  ],
  [
    "failed",
    [
      ["ivan", "accept"],
      ["ivan", "end", { reason: "network" }],
    ],
  ],
];

it.each(ENDS)("ends as %s after %j, for both", (status, steps) =>
  visit(portal, ["anna", "ivan"], async (anna, ivan) => {
    const call = await ring(anna);
    // Steps run one after another, since an end that overtook the accept would give a different
    // status.
    for (const [who, action, body] of steps) await post(who === "anna" ? anna : ivan, call, action, body);

    for (const visitor of [anna, ivan]) {
      const { call: ended } = await visitor.hear("call.ended");
      expect(ended).toMatchObject({ id: call.id, status, endedAt: expect.any(String) });
      const { body: history } = await visitor.send<ChatCall[]>("GET", "/chat/calls/history");
      // History starts with the newest call, and its record equals the one in the event.
      expect(history[0]).toEqual(ended);
      expect(await activeOf(visitor)).toBeNull();
      // What a phone says too late changes nothing, and isn't an error.
      expect([await post(visitor, call, "end"), await post(visitor, call, "decline")]).toEqual([204, 204]);
    }
    // An accept after the end is refused, unlike a late end or decline, because the device must
    // not believe that it is connected.
    expect(await post(ivan, call, "accept")).toBe(409);
    const told = ivan.pushes.map(({ data }) => data);
    expect(told).toContainEqual({ type: "call.ended", callId: call.id, reason: status });

    // The conversation tells of it too, as something new to him if he may not have heard it ring.
    const isNews = status === "missed" || status === "cancelled";
    const note = (await ivan.hear("message.created")).message?.attachments[0];
    expect(note).toMatchObject({ kind: "call", title: expect.stringMatching(/^Аудиозвонок · ./) });
    // The push for a new message carries the conversation's url, and the pushes about the call
    // don't, which tells them apart here.
    expect(told.some(({ url }) => url === "/chat/anna-ivan")).toBe(isNews);
    const room = await ivan.send<ChatConversationDetail>("GET", "/chat/conversations/anna-ivan");
    // Ivan had read everything before, so a missed call leaves 1 unread and a declined one leaves
    // 0.
    expect(room.body.unreadCount).toBe(isNews ? 1 : 0);

    // Ivan can call back at once, which shows that the finished call keeps neither of them busy.
    expect((await ring(ivan)).status).toBe("ringing");
  }),
);

it("relays signals once and in order, by stream and on request", () =>
  visit(portal, ["anna", "ivan"], async (anna, ivan) => {
    const call = await ring(anna);
    const signal = { kind: "media", media: { video: false } };
    const answer = { kind: "sdp", sdp: { type: "answer", sdp: "v=0" } };
    const say = (visitor: Visitor, said: unknown, clientSignalId: string) =>
      post(visitor, call, "signal", { signal: said, clientSignalId });
    // Asks for what came after a given number, as a device would after losing its stream.
    const caughtUp = async (visitor: Visitor, after: number) =>
      (
        await visitor.send<{ signals: RelayedSignal[] }>(
          "GET",
          `/chat/calls/${call.id}/signals?after=${after}`,
        )
      ).body.signals;

    // The third signal repeats the first one's id: it is answered with 204 like the others, but
    // isn't relayed again.
    for (const id of ["1", "2", "1"]) expect(await say(anna, signal, id)).toBe(204);
    expect(await say(ivan, answer, "3")).toBe(204);
    // A description signal without its description is refused as malformed.
    expect(await say(ivan, { kind: "sdp" }, "4")).toBe(400);

    // Anna's first signal has number 1 although two were kept for Ivan before it: numbers are
    // counted for each receiver.
    expect(await anna.hear("call.signal")).toEqual({
      type: "call.signal",
      callId: call.id,
      seq: 1,
      signal: answer,
    });
    expect(ivan.events.filter(({ type }) => type === "call.signal").map(({ seq }) => seq)).toEqual([1, 2]);
    expect(await caughtUp(ivan, 0)).toEqual([1, 2].map((seq) => ({ seq, signal })));
    // The given number itself is left out, so a device passes the last one it has seen.
    expect(await caughtUp(ivan, 1)).toEqual([{ seq: 2, signal }]);
  }));

it("puts nobody through who may not call, and tells outsiders nothing", () =>
  visit(portal, ["anna", "ivan", "maria", "dasha"], async (anna, ivan, maria, dasha) => {
    const call = await ring(anna);
    const refusalOf = async (visitor: Visitor, conversationId: string) =>
      (await visitor.send("POST", "/chat/calls", { conversationId, kind: "video" })).status;

    // Ivan is on a ringing call, so he can neither be called by Maria nor call her: 409 twice. The
    // festival conversation isn't a direct one, which gives 400. Maria has no place in Anna and
    // Ivan's conversation, and Dasha's is still a request, so both get 403.
    expect([
      await refusalOf(maria, "ivan-maria"),
      await refusalOf(ivan, "ivan-maria"),
      await refusalOf(maria, "festival"),
      await refusalOf(maria, "anna-ivan"),
      await refusalOf(dasha, "request-dasha"),
    ]).toEqual([409, 409, 400, 403, 403]);

    // The empty body would not do for a signal, yet the answer is 404: whether the call is the
    // member's own is settled first.
    for (const action of ["accept", "decline", "end", "signal"]) {
      expect([action, await post(maria, call, action, {})]).toEqual([action, 404]);
    }
    expect((await maria.send("GET", `/chat/calls/${call.id}/signals?after=0`)).status).toBe(404);
    // Neither Anna's call nor Maria's own refused attempts put anything on Maria's stream.
    expect(maria.events).toEqual([]);
  }));
