import type { DeviceConstants } from "./device";

/** A browser tells nothing of its device that could be relied on. */
export function deviceConstants(): DeviceConstants {
  return { platform: "web", osVersions: [], brands: [], model: null };
}
