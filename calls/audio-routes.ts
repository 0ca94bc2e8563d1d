/**
 * Turns a loosely typed report of audio devices into a state of known routes, from which the label
 * and the choice between switch and menu follow. This list feeds both the route type and the
 * runtime check, so a name added here needs a label too.
 */
const AUDIO_ROUTES = ["EARPIECE", "SPEAKER_PHONE", "BLUETOOTH", "WIRED_HEADSET"] as const;

/** Where a call's sound comes out. */
export type CallAudioRoute = (typeof AUDIO_ROUTES)[number];
export type AudioRouteState = { available: readonly CallAudioRoute[]; selected: CallAudioRoute | null };

export const EMPTY_AUDIO_ROUTE_STATE: AudioRouteState = { available: [], selected: null };

export const AUDIO_ROUTE_LABELS: Readonly<Record<CallAudioRoute, string>> = {
  EARPIECE: "Телефон",
  SPEAKER_PHONE: "Громкая связь",
  BLUETOOTH: "Bluetooth",
  WIRED_HEADSET: "Наушники",
};

export function isCallAudioRoute(value: unknown): value is CallAudioRoute {
  return AUDIO_ROUTES.some((route) => route === value);
}

/**
 * Anything but the JSON text of an array gives an empty list, so a malformed report doesn't throw.
 */
function parsedList(json: unknown): unknown[] {
  if (typeof json !== "string") return [];
  try {
    const list: unknown = JSON.parse(json);
    return Array.isArray(list) ? list : [];
  } catch {
    return [];
  }
}

/** Reads the phone's report of its audio devices. */
export function parseAudioRouteEvent(report: {
  availableAudioDeviceList?: unknown;
  selectedAudioDevice?: unknown;
}): AudioRouteState {
  const { availableAudioDeviceList, selectedAudioDevice } = report;
  // The two fields are checked apart: a selected route need not appear among the available ones.
  return {
    available: parsedList(availableAudioDeviceList).filter(isCallAudioRoute),
    selected: isCallAudioRoute(selectedAudioDevice) ? selectedAudioDevice : null,
  };
}

/** Between two routes a switch is enough. */
export function shouldShowRoutePicker({ available }: AudioRouteState): boolean {
  return available.length > 2;
}

export function currentRouteLabel({ selected }: AudioRouteState, loudspeaker: boolean): string {
  // `loudspeaker` decides only while no known route is selected.
  return AUDIO_ROUTE_LABELS[selected ?? (loudspeaker ? "SPEAKER_PHONE" : "EARPIECE")];
}
