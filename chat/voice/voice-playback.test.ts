import { messageAt } from "../fake-records";
import { markVoiceFinished, messagesKeptForVoice, pickNextUnheardVoiceId } from "./voice-playback";

test("the next voice is the earliest unheard one after the finished", () => {
  const entries = [
    { id: "later", order: 9 },
    { id: "done", order: 5 },
    { id: "same time", order: 5 },
    { id: "heard", order: 5.001 },
    { id: "next", order: 6 },
    { id: "before", order: 1 },
  ];
  const next = (id: string, heard: string[]) => pickNextUnheardVoiceId(entries, id, new Set(heard));
  expect(next("done", ["done", "heard"])).toBe("next");
  expect(next("later", ["later"])).toBeNull();
  expect(next("unknown", [])).toBeNull();
});

test("the rows of the voice that plays and of the next unheard one stay", () => {
  const voices = [1, 3, 5, 7].map((minute) =>
    messageAt(minute, { attachments: [{ id: `v${minute}`, kind: "voice", url: "u", previewUrl: null }] }),
  );
  const messages = [messageAt(0), ...voices.flatMap((voice, index) => [voice, messageAt(10 + index)])];
  markVoiceFinished("v3");
  expect(messagesKeptForVoice(messages, "v1")).toEqual(["m1", "m5"]);
  expect(messagesKeptForVoice(messages, "v7")).toEqual(["m7"]);
  expect(messagesKeptForVoice(messages, "elsewhere")).toEqual([]);
});
