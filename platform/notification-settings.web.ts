import type { ChannelState } from "./notification-settings";

import { isSwitchedOff, switchOn } from "./switched-off";

export async function readChannelState(channelId: string): Promise<ChannelState> {
  return isSwitchedOff(channelId) ? "off" : "on";
}

/** There is no page to open: what the member would have switched on there is on, and they are back at once. */
export async function openNotificationSettings(): Promise<void> {
  returnWith("notifications", "messages", "calls");
}

export async function openChannelSettings(channelId: string): Promise<void> {
  returnWith(channelId);
}

function returnWith(...names: string[]): void {
  switchOn(...names);
  // As the browser says it of a page that is shown again.
  document.dispatchEvent(new Event("visibilitychange"));
}
