/*
 * Supplies tests with a filled-in chart that they adjust by spreading it and replacing members.
 * Some of them rely on its details, such as the seconds in the birth time or the sun as the first
 * graha, so a changed value here can break tests elsewhere.
 */
import type { AstroChart } from "./astro-chart";

/** A chart with every member that a chart may have; each test gets its own. */
export function exampleChart(): AstroChart {
  // The same object serves as the mahadasha and as both current periods, and the antardasha is a
  // copy with one more member. Changing it in place through one member would show in the others.
  const period = { lord: "moon", startsAt: "1994-05-05T00:00:00Z", endsAt: "2004-05-05T00:00:00Z" } as const;
  // Shared by all nine grahas, so these members don't follow the longitudes. Only longitude, rashi
  // and retrograde are set for each graha.
  const position = { degreeInRashi: 5, nakshatra: 2, pada: 1, navamsaRashi: 3, bhava: 1, combust: false };
  // All grahas but the moon stand 5 degrees into their signs, so ranking them by degree gives
  // ties. The lagna's 30.015625 is exact in binary: less 30 it leaves 0.015625, which prints with
  // five decimals as 0.01563.
  return {
    bornAtUtc: "1994-05-05T21:30:45.000Z",
    timeAccuracy: "exact",
    ayanamsa: 23.78,
    moonNakshatra: 2,
    fingerprint: "f-1",
    engineVersion: "engine 1",
    grahas: [
      { ...position, graha: "sun", longitude: 5, rashi: 1, retrograde: false },
      { ...position, graha: "moon", longitude: 45.5, rashi: 2, retrograde: false },
      { ...position, graha: "mercury", longitude: 65, rashi: 3, retrograde: true },
      { ...position, graha: "venus", longitude: 95, rashi: 4, retrograde: false },
      { ...position, graha: "mars", longitude: 125, rashi: 5, retrograde: false },
      { ...position, graha: "jupiter", longitude: 155, rashi: 6, retrograde: false },
      { ...position, graha: "saturn", longitude: 185, rashi: 7, retrograde: false },
      { ...position, graha: "rahu", longitude: 215, rashi: 8, retrograde: true },
      { ...position, graha: "ketu", longitude: 35, rashi: 2, retrograde: true },
    ],
    lagna: { longitude: 30.015625, rashi: 2, nakshatra: 3, pada: 2 },
    dasha: {
      mahadashas: [period],
      antardashas: [{ ...period, originalStartsAt: "1994-01-01T00:00:00.000Z" }],
      currentMahadasha: period,
      currentAntardasha: period,
    },
    houseCusps: [0, 30, 60, 90, 120, 150, 180, 210, 240, 270, 300, 330],
    context: { latitude: 55.7, longitude: 37.6, city: "Москва", timeZone: "Europe/Moscow" },
    calculation: {
      version: "vedic-professional-v1",
      options: {
        ayanamsha: "lahiri",
        customAyanamsha: 0,
        nodes: "mean",
        houses: "placidus",
        dashaYearDays: 365.25,
      },
      ayanamshaDegrees: 23.78,
      sunrise: "geometric-solar-center",
      ephemerisVersion: "ephemeris 1",
      strengthConvention: "j108-published-convention",
      binaryParityVerified: false,
      houseCalculation: { status: "available" },
    },
  };
}
