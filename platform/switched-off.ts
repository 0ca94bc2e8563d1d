/**
 * What members switch off in a phone's settings. A browser has nothing of the kind, so here its storage says what
 * counts as off: any of the words `notifications`, `messages`, `calls` and `push-service`, separated by spaces. That way
 * the app can be tried in every such state.
 */
const KEY = "talinkora.phone.switched-off";

/** All notifications, the service that brings them, or the channel of that name. */
type Switch = "notifications" | "push-service" | (string & {});

const switchedOff = () => (window.localStorage.getItem(KEY) ?? "").split(" ");

export function isSwitchedOff(name: Switch): boolean {
  return switchedOff().includes(name);
}

export function switchOn(...names: Switch[]): void {
  const rest = switchedOff().filter((name) => !names.includes(name));
  window.localStorage.setItem(KEY, rest.join(" "));
}
