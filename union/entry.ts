type Known = { hasLocation: boolean; hasProfile: boolean };

/** The screen that a member needs first. */
export function unionEntry({
  hasLocation,
  hasProfile,
}: Known): "/union/location" | "/union/profile" | "/union/recommendations" {
  if (!hasLocation) return "/union/location";
  return hasProfile ? "/union/recommendations" : "/union/profile";
}
