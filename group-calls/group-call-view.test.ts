/*
 * Pins down the pure functions that turn a group call's record into what a member sees: strip
 * texts, button states, tiles and error messages. Calls come from fakeGroupCall, built from a list
 * of ids or a map of ids to flags, with "me" as the member. The expected values fix the wording
 * and, where several conditions hold at once, which of them wins.
 */
import { fakeGroupCall } from "./fake-group-call";
import {
  cameraButtonState,
  canShareScreen,
  conversationCallStrip,
  describeScreenShareError,
  joinAction,
  outgoingVideo,
  peopleLabel,
  screenButtonState,
  screenFlagStale,
  videoTiles,
} from "./group-call-view";

import { ApiError } from "@/shell/api/api-client";

const filming = { video: true };
const sharing = { video: true, screen: true };
const over = { status: "ended" };

test("people are counted in good Russian", () => {
  const labels = [0, 1, 2, 5, 11, 12, 21, 22, 112].map(peopleLabel);
  // 12 and 112 end in 2 yet go with 5 and 11, so a rule that looked at the last digit alone would
  // fail here.
  expect(labels.filter((label) => label.endsWith("человека"))).toEqual(["2 человека", "22 человека"]);
});

describe("the line in a conversation", () => {
  const live = fakeGroupCall(["anna", "boris"]);
  const elsewhere = fakeGroupCall(["me"], { id: "other", conversationId: "work" });
  const strip = (
    own: typeof live | null,
    call: typeof live | null,
    phase: "idle" | "joining" | "active" = "idle",
  ) => conversationCallStrip("family", own, call, "me", phase);

  // The rows fix the order of the obstacles: a full call still says «Входим…» while joining, and a
  // full call that includes the member says «Вы уже в звонке», not «Мест нет».
  test.each([
    ["Войти", false, strip(null, live)],
    ["Входим…", true, strip(null, fakeGroupCall(["a", "b", "c", "d"]), "joining")],
    ["Вы в другом звонке", true, strip(elsewhere, live, "active")],
    ["Вы уже в звонке", true, strip(null, fakeGroupCall(["me", "b", "c", "d"]))],
    ["Мест нет", true, strip(null, fakeGroupCall(["a", "b", "c", "d"]))],
  ])("offers «%s»", (action, blocked, view) => {
    expect(view).toMatchObject({ kind: "invite", callId: "call", action, blocked });
  });

  test("leads back into the member's own call before all others", () => {
    const view = strip(fakeGroupCall(["me", "boris"], { id: "mine" }), live, "active");
    const title = "Вы в звонке · 2 из 4";
    expect(view).toEqual({
      kind: "own",
      callId: "mine",
      title,
      action: "Вернуться в звонок",
      blocked: false,
    });
  });

  test("is not there without a live call", () => {
    // The third case has the member in a call of another conversation: that could only block a
    // button, and without a live call here there is none.
    expect([strip(null, null), strip(null, fakeGroupCall([], over)), strip(elsewhere, null)]).toEqual([
      null,
      null,
      null,
    ]);
    expect(strip(null, live)?.title).toBe("Идёт звонок · 2 из 4");
  });
});

test("a button elsewhere offers its own words", () => {
  const call = fakeGroupCall(["anna"]);
  expect(joinAction(call, "me", "ended", false, "Войти в звонок")).toEqual({
    label: "Войти в звонок",
    blocked: false,
  });
});

// The screen wins over the camera and goes out even from the background. The camera survives
// "inactive", but in the background it needs pipActive, and a phase other than "active" sends
// nothing.
test.each([
  ["screen", outgoingVideo("active", true, true, "background", false)],
  ["camera", outgoingVideo("active", true, false, "inactive", false)],
  ["camera", outgoingVideo("active", true, false, "background", true)],
  [null, outgoingVideo("active", true, false, "background", false)],
  [null, outgoingVideo("ended", true, true, "active", false)],
])("%s goes out", (expected, kind) => expect(kind).toBe(expected));

test("a tile shows a picture only when there is one to be seen", () => {
  const call = fakeGroupCall({ me: sharing, anna: filming, boris: filming, vera: sharing, gleb: {} });
  const streams = new Set(["anna", "vera", "gleb"]);
  const seen = (own: boolean, off: string[] = []) =>
    videoTiles(call, "me", own, own, streams, new Set(off)).map(
      ({ view, screen }) => `${view}${screen ? "+" : ""}`,
    );
  expect(seen(true)).toEqual(["video+", "video", "avatar", "video+", "avatar"]);
  // The own tile follows the local arguments, not the record: the member's flags are still set in
  // the call, yet picture and "+" are gone.
  expect(seen(false, ["anna"])).toEqual(["avatar", "avatar", "avatar", "video+", "avatar"]);
  expect(videoTiles(null, "me", true)).toEqual([]);
});

test("the camera's button knows the limit, which never keeps a camera on", () => {
  const full = fakeGroupCall({ me: filming, anna: filming, boris: filming, vera: filming });
  const reason = (call: typeof full | null) => cameraButtonState(call, "me", false).blockedReason;
  // The member's own flag isn't counted: in the full call three others film and reach the limit,
  // in the second only two do, and 2 < 3 leaves a place.
  expect([reason(full), reason(fakeGroupCall({ me: filming, anna: filming, boris: filming }))]).toEqual([
    "В групповом видео могут участвовать трое",
    null,
  ]);
  expect([reason(null), reason(fakeGroupCall([], over))]).toEqual(Array(2).fill("Звонок уже закончился"));
  expect(cameraButtonState(full, "me", true)).toEqual({
    willEnable: false,
    blocked: false,
    blockedReason: null,
  });
});

// In both crowded rows three others film. A member whose own video flag is set may swap the camera
// for the screen; one without it has no place to give.
test.each([
  ["free", fakeGroupCall({ me: {}, anna: filming }), null],
  [
    "a place that the member's camera holds",
    fakeGroupCall({ me: filming, a: filming, b: filming, c: filming }),
    null,
  ],
  ["another's screen", fakeGroupCall({ me: {}, anna: sharing }), "Экран показывает anna"],
  ["an old flag of the member's own", fakeGroupCall({ me: sharing }), null],
  [
    "no place left",
    fakeGroupCall({ me: {}, a: filming, b: filming, c: filming }),
    "Все места под видео заняты — экран занимает место камеры",
  ],
  ["a call that is over", fakeGroupCall([], over), "Звонок уже закончился"],
])("showing the screen: %s", (_name, call, blockedReason) => {
  const blocked = blockedReason !== null;
  const start = { visible: true, willStart: true, blocked, blockedReason };
  expect(screenButtonState(call, "me", false, true)).toEqual(start);
  // Stopping is always possible.
  const stop = { visible: true, willStart: false, blocked: false, blockedReason: null };
  // Sharing is checked before the call's status, so this holds for the ended call too.
  expect(screenButtonState(call, "me", true, true)).toEqual(stop);
  expect(screenButtonState(call, "me", false, false)).toMatchObject({ visible: false, blocked: true });
});

test("phones show their screen from Android 10 on", () => {
  const can = [canShareScreen("android", 29), canShareScreen("android", "30")];
  // "abc" parses to NaN, and NaN >= 29 is false, so an unreadable version counts as unsupported.
  const cannot = [canShareScreen("android", 28), canShareScreen("android", "abc"), canShareScreen("ios", 30)];
  expect([can, cannot]).toEqual([Array(2).fill(true), Array(3).fill(false)]);
});

test("only a flag that nothing stands behind is stale", () => {
  const call = fakeGroupCall({ me: sharing });
  // The record says that "me" shares in all three cases, so only the local state decides: a
  // running or starting screen still stands behind the flag.
  const stale = (on: boolean, pending: boolean) => screenFlagStale(call, "me", on, pending);
  expect([stale(false, false), stale(true, false), stale(false, true)]).toEqual([true, false, false]);
  expect(screenFlagStale(call, "anna", false, false)).toBe(false);
});

// Null means silence, while an unlisted kind gets the general text. "toString" would hit an
// inherited member if the lookup were a plain object instead of a Map, and undefined passes
// because Object(undefined) is an empty object.
test.each([
  [new ApiError(409, "Экран показывает Анна", null), "Экран показывает Анна"],
  [new DOMException("Permission denied", "NotAllowedError"), null],
  [{ name: "Error", message: "NotAllowedError" }, null],
  [{ name: "Error", message: "AbortError" }, "Телефон не дал начать показ экрана — попробуйте ещё раз"],
  [{ name: "SecurityError" }, "Телефон запретил показ экрана этому приложению"],
  [new Error("toString"), "Не удалось показать экран"],
  [undefined, "Не удалось показать экран"],
])("%s: «%s»", (error, text) => {
  const isServerError = (each: unknown): each is ApiError => each instanceof ApiError;
  expect(describeScreenShareError(error, isServerError)).toBe(text);
});
