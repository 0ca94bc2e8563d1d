/*
 * Checks the pure helpers around a call's media: what the picture may cost, how a failure is
 * worded, when a picture is mirrored, and whether the statistics show a relay. Nothing here needs
 * a connection; plain objects and a `Map` stand in for sender parameters, errors and reports.
 */
import {
  describeMediaError,
  isPermissionDeniedMessage,
  relayedFromStats,
  shouldMirrorVideo,
  videoEncodingFor,
  withVideoEncoding,
} from "./call-media";

import type { StatsEntry } from "@/platform/webrtc-types";

const wifi = videoEncodingFor("wifi");

test("the picture costs less away from home", () => {
  expect(wifi).toEqual({ maxBitrate: 1_200_000, maxFramerate: 30, scaleResolutionDownBy: 1 });
  const less = { maxBitrate: 600_000, maxFramerate: 24, scaleResolutionDownBy: 2 };
  // Null, the network not yet reported, counts as the costly case, so a call starts with the
  // smaller picture until wifi or ethernet is known.
  expect([null, "cellular"].map(videoEncodingFor)).toEqual([less, less]);
});

// `transactionId` and `rid` have to survive, since a sender takes back only parameters that came
// from its own last reading.
test("a sender's parameters change only where they differ, and keep the rest", () => {
  const parameters = { transactionId: "7", encodings: [{ rid: "a", maxBitrate: 1 }] };
  const changed = withVideoEncoding(parameters, wifi);
  expect(changed).toEqual({
    transactionId: "7",
    degradationPreference: "balanced",
    encodings: [{ rid: "a", ...wifi }],
  });
  // Applying the same encoding twice gives null, which spares a needless write to the sender. A
  // different preference alone is enough for a change, and an empty list of encodings gives null
  // because there is nothing to fill in.
  expect(changed && withVideoEncoding(changed, wifi)).toBeNull();
  expect(changed && withVideoEncoding(changed, wifi, "maintain-resolution")).not.toBeNull();
  expect(withVideoEncoding({ encodings: [] }, wifi)).toBeNull();
});

/**
 * The name decides, not the message: "told by the system" must not turn up in any expected text.
 */
const named = (name: string) => Object.assign(new Error("told by the system"), { name });
// The plain object shows that a name counts even without an `Error`. Without a known name an
// error's own message is shown; an empty message or a bare string ends in the general text.
test.each([
  [named("NotAllowedError"), "Нет доступа к микрофону или камере — разрешите его в настройках телефона"],
  [{ name: "SecurityError" }, "Нет доступа к микрофону или камере — разрешите его в настройках телефона"],
  [named("NotFoundError"), "Микрофон или камера не найдены"],
  [named("NotReadableError"), "Микрофон или камера заняты другим приложением"],
  [new Error("Собеседник занят"), "Собеседник занят"],
  [new Error(""), "Не удалось начать звонок"],
  ["busy", "Не удалось начать звонок"],
])("%s is told as %j", (error, text) => {
  expect(describeMediaError(error, "android")).toBe(text);
});

// The text itself is the mark of a refused permission. `isPermissionDeniedMessage` looks at its
// beginning, so both platform texts must keep that beginning.
test("a refused permission is known by its text", () => {
  const text = describeMediaError({ name: "NotAllowedError" }, "web");
  expect(text).toBe("Нет доступа к микрофону или камере — разрешите его в браузере и обновите страницу");
  expect([text, "Собеседник занят", null].map(isPermissionDeniedMessage)).toEqual([true, false, false]);
});

test("only the member's own front camera is a mirror", () => {
  expect(shouldMirrorVideo({ surface: "local-preview", facing: "user" })).toBe(true);
  expect(shouldMirrorVideo({ surface: "local-preview", facing: "environment" })).toBe(false);
  expect(shouldMirrorVideo({ surface: "remote", facing: "user" })).toBe(false);
});

/**
 * "direct" and "relayed" carry neither `state` nor `selected`, so they count only when a transport
 * points at them. "selected" can be found without a transport. No entry is called "gone", which
 * makes every reference to it a dead end.
 */
const entries: Record<string, StatsEntry> = {
  direct: { type: "candidate-pair", localCandidateId: "host", remoteCandidateId: "host" },
  relayed: { type: "candidate-pair", localCandidateId: "host", remoteCandidateId: "relay" },
  selected: { type: "candidate-pair", state: "succeeded", selected: true, localCandidateId: "relay" },
  bare: { type: "candidate-pair", state: "succeeded", selected: true, localCandidateId: "gone" },
  host: { type: "local-candidate", candidateType: "host" },
  relay: { type: "remote-candidate", candidateType: "relay" },
  "to direct": { type: "transport", selectedCandidatePairId: "direct" },
  "to relayed": { type: "transport", selectedCandidatePairId: "relayed" },
  "to nothing": { type: "transport", selectedCandidatePairId: "gone" },
};
// The order of ids is the order of the report. In the third row "selected" is found first, yet "to
// direct" replaces it, and host at both ends gives false. In the fourth the transport leads
// nowhere, so "selected" stays and its relay gives true. "bare" has a pair but no known candidate,
// hence null and not false.
test.each([
  [["direct", "to direct", "host"], false],
  [["relayed", "to relayed", "host", "relay"], true],
  [["selected", "direct", "to direct", "host", "relay"], false],
  [["selected", "to nothing", "relay"], true],
  [["to nothing", "direct", "host"], null],
  [["bare"], null],
  [[], null],
])("statistics of %j: relayed is %s", (ids, relayed) => {
  const report = new Map(ids.flatMap((id) => (entries[id] ? [[id, entries[id]] as const] : [])));
  expect(relayedFromStats(report)).toBe(relayed);
});
