/*
 * Checks how a report of audio devices becomes routes and a label, and from how many routes on a
 * menu is offered. Each table row sends one report through the parser, then gives the expected
 * routes to the label function.
 */
import { currentRouteLabel, parseAudioRouteEvent, shouldShowRoutePicker } from "./audio-routes";

/**
 * The report carries its device list as JSON text, not as an array.
 */
const list = (...routes: unknown[]) => JSON.stringify(routes);

test.each<[string, object, ReturnType<typeof parseAudioRouteEvent>, string]>([
  [
    "two routes",
    { availableAudioDeviceList: list("SPEAKER_PHONE", "EARPIECE"), selectedAudioDevice: "EARPIECE" },
    { available: ["SPEAKER_PHONE", "EARPIECE"], selected: "EARPIECE" },
    "Телефон",
  ],
  [
    "a device that the app doesn't know",
    { availableAudioDeviceList: list("HEARING_AID", 1, "BLUETOOTH"), selectedAudioDevice: "HEARING_AID" },
    { available: ["BLUETOOTH"], selected: null },
    "Громкая связь",
  ],
  ["a broken list", { availableAudioDeviceList: "[" }, { available: [], selected: null }, "Громкая связь"],
  ["no list", { availableAudioDeviceList: "{}" }, { available: [], selected: null }, "Громкая связь"],
  ["nothing", {}, { available: [], selected: null }, "Громкая связь"],
])("%s", (_, report, routes, label) => {
  expect(parseAudioRouteEvent(report)).toEqual(routes);
  // The loudspeaker counts as on here, so a null selection reads "Громкая связь"; in the first row
  // the selected earpiece wins over it.
  expect(currentRouteLabel(routes, true)).toBe(label);
});

test("a third device makes a menu of the switch", () => {
  const routes = (...available: ("EARPIECE" | "SPEAKER_PHONE" | "BLUETOOTH")[]) => ({
    available,
    selected: null,
  });
  expect(shouldShowRoutePicker(routes("EARPIECE", "SPEAKER_PHONE"))).toBe(false);
  expect(shouldShowRoutePicker(routes("EARPIECE", "SPEAKER_PHONE", "BLUETOOTH"))).toBe(true);
});
