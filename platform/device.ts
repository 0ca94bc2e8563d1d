import { Platform } from "react-native";

/** What the device says of itself; of each list the first that says anything counts. */
export type DeviceConstants = {
  platform: string;
  osVersions: readonly unknown[];
  brands: readonly unknown[];
  model: unknown;
};

export function deviceConstants(): DeviceConstants {
  if (Platform.OS !== "android") {
    return { platform: Platform.OS, osVersions: [Platform.Version], brands: [], model: null };
  }
  const { Release, Brand, Manufacturer, Model } = Platform.constants;
  return {
    platform: "android",
    osVersions: [Release, String(Platform.Version)],
    brands: [Brand, Manufacturer],
    model: Model,
  };
}
