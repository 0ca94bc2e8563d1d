/*
 * Checks the decisions taken about a call: when its screen opens, when the phone goes dark, what
 * is filmed and shown, and what a timeout leads to. Nearly all are plain functions, tried by
 * changing one fact at a time. PendingCallAnswer alone holds state, so the order of its calls
 * matters.
 */
import {
  buildLaunchPreviewCall,
  decideConnectingTimeout,
  localPreviewView,
  PendingCallAnswer,
  shouldAutoNavigateToCallScreen,
  shouldEnableProximity,
  shouldSendVideo,
  stageView,
} from "./call-rules";

test("the screen opens for a call once, and for an ended one only after an answer here", () => {
  const opens = shouldAutoNavigateToCallScreen;
  // Having opened the screen for "b" doesn't count for "a".
  expect([opens("outgoing", "a", null), opens("outgoing", "a", "b")]).toEqual([true, true]);
  // Three separate reasons to stay closed: "a" was opened already, a ringing call isn't taken part
  // in yet, and there is no call.
  expect([opens("active", "a", "a"), opens("incoming", "a", null), opens("active", null, null)]).toEqual(
    Array(3).fill(false),
  );
  expect([opens("ended", "a", null), opens("ended", "a", null, true)]).toEqual([false, true]);
});

test("a phone at the ear goes dark, one that is looked at or lies on the table does not", () => {
  // A route that isn't known yet counts as the earpiece.
  expect(shouldEnableProximity("connecting", "audio", true, null)).toBe(true);
  expect(shouldEnableProximity("active", "audio", true, "EARPIECE")).toBe(true);
  expect(shouldEnableProximity("active", "audio", true, "SPEAKER_PHONE")).toBe(false);
  expect(shouldEnableProximity("active", "video", true, null)).toBe(false);
  expect(shouldEnableProximity("outgoing", "audio", true, null)).toBe(false);
});

test("a call that brings the app up can be shown only with a name", () => {
  // "holo" is no known kind and falls back to audio; the missing picture becomes null.
  const launch = { callId: "one", action: "open", callerName: "Анна", kind: "holo" };
  expect(buildLaunchPreviewCall(launch, "me")).toMatchObject({
    id: "one",
    kind: "audio",
    caller: { name: "Анна", avatarUrl: null },
    callee: { id: "me" },
  });
  expect(buildLaunchPreviewCall({ ...launch, callerName: "" }, "me")).toBeNull();
});

test("whoever was heard of gets more time to connect, once", () => {
  const timeout = { phase: "connecting", timeoutCallId: "a", currentCallId: "a" } as const;
  const decide = (madeProgress: boolean, alreadyExtended: boolean) =>
    decideConnectingTimeout({ ...timeout, madeProgress, alreadyExtended });
  // Only progress with the extension still unused extends. In the second case it is spent, in the
  // third nothing was heard.
  expect([decide(true, false), decide(true, true), decide(false, false)]).toEqual(["extend", "fail", "fail"]);
  // The timer of "a" fires while "b" is the current call, so it must not fail "b".
  const other = { ...timeout, currentCallId: "b", madeProgress: false, alreadyExtended: false };
  expect(decideConnectingTimeout(other)).toBe("ignore");
});

test("the camera films while somebody can see that it does", () => {
  const video = { kind: "video", phase: "active", cameraOff: false, pipActive: false } as const;
  // Only "background" stops the camera; "other" films on.
  expect(shouldSendVideo({ ...video, appState: "other" })).toBe(true);
  expect(shouldSendVideo({ ...video, appState: "background" })).toBe(false);
  expect(shouldSendVideo({ ...video, appState: "background", pipActive: true })).toBe(true);
  expect(shouldSendVideo({ ...video, appState: "active", cameraOff: true })).toBe(false);
  expect(shouldSendVideo({ ...video, appState: "active", phase: "outgoing" })).toBe(false);
});

test("the call's screen shows the pictures that there are", () => {
  const stage = { kind: "video", phase: "active", hasRemoteStream: true, remoteVideoOn: true } as const;
  expect(stageView(stage)).toBe("remote-video");
  expect(stageView({ ...stage, remoteVideoOn: false })).toBe("companion");
  const own = { kind: "video", phase: "active", hasLocalStream: true, sendingVideo: true } as const;
  expect(localPreviewView({ ...own, pipActive: false })).toBe("video");
  // Picture-in-picture hides the member's own picture even while it is being sent.
  expect(localPreviewView({ ...own, pipActive: true })).toBe("none");
  expect(localPreviewView({ ...own, pipActive: false, sendingVideo: false })).toBe("placeholder");
});

test("an answer waits for its own call and is used once", () => {
  const pending = new PendingCallAnswer();
  pending.request("a");
  // Asking for the wrong call leaves the answer waiting. Array elements are evaluated left to
  // right, so hasPending reports the state after consume.
  expect([pending.consume("b"), pending.hasPending()]).toEqual([false, true]);
  expect([pending.consume("a"), pending.consume("a"), pending.hasPending()]).toEqual([true, false, false]);
});
