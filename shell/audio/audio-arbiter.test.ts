import { announceAudioStart, onYield, type AudioOwner } from "./audio-arbiter";

test.each<[AudioOwner, AudioOwner[]]>([
  ["media", ["voice"]],
  ["voice", ["media"]],
  ["recording", ["media", "voice"]],
  ["ringtone", ["media", "voice"]],
])("%s silences %j", (kind, silenced) => {
  const told: AudioOwner[] = [];
  const owners: AudioOwner[] = ["media", "voice", "recording", "ringtone"];
  const removals = owners.map((owner) => onYield(owner, () => told.push(owner)));
  announceAudioStart(kind);
  for (const remove of removals) remove();
  announceAudioStart(kind);
  expect(told).toEqual(silenced);
});

test("who is silenced is settled when a source starts, whatever the handlers do", () => {
  const late = jest.fn();
  const removed = jest.fn();
  const removals = [
    onYield("media", () => {
      stopRemoved();
      removals.push(onYield("media", late));
      throw new Error("broken");
    }),
  ];
  const stopRemoved = onYield("media", removed);
  onYield("media", removed);
  announceAudioStart("ringtone");
  for (const remove of removals) remove();
  expect(removed.mock.calls).toEqual([["ringtone"]]);
  expect(late).not.toHaveBeenCalled();
});
