import { verificationA11yParts, visibleVerificationBadges } from "./verification-badges";

test("the devotee badge comes before the photo badge, in sight and in speech", () => {
  const record = { isPhotoVerified: true, isVerifiedDevotee: true };
  expect(visibleVerificationBadges(record)).toEqual(["devotee", "photo"]);
  expect(verificationA11yParts(record)).toEqual([
    "Вайшнав подтверждён администрацией",
    "Фото проверено администрацией",
  ]);
  expect(visibleVerificationBadges({ isPhotoVerified: false })).toEqual([]);
});
