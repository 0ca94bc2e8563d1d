import type { GeoPlace } from "./communities-api";
import {
  buildCreateCommunityRequest,
  emptyCommunityDraft,
  locationLabel,
  shouldSearchGeo,
  validateCommunityDraft,
  type CommunityDraft,
} from "./community-draft";

const MINSK: GeoPlace = { city: "Минск", country: "Беларусь", lat: 53.9, lon: 27.56, displayName: null };
const draft = (part: Partial<CommunityDraft>) => ({ ...emptyCommunityDraft(), name: "Ятра", ...part });
const letters = (length: number) => "я".repeat(length);

test.each<[string, Partial<CommunityDraft>, string | null]>([
  ["spaces for a name", { name: "  " }, "Укажите название общины"],
  ["the longest name", { name: ` ${letters(120)} ` }, null],
  [
    "a name too long, and a wrong place",
    { name: letters(121), location: { ...MINSK, lat: 91 } },
    "Название длиннее 120 символов",
  ],
  ["the longest description", { description: letters(4000) }, null],
  ["a description too long", { description: letters(4001) }, "Описание длиннее 4000 символов"],
  ["an address too long", { address: letters(301) }, "Адрес длиннее 300 символов"],
  ["a place at the edge of the map", { location: { ...MINSK, lat: 90, lon: -180 } }, null],
  ["a place beyond it", { location: { ...MINSK, lat: 90.5 } }, "Город указан неверно"],
  ["a place nowhere", { location: { ...MINSK, lon: NaN } }, "Город указан неверно"],
  ["a place without a name", { location: { ...MINSK, city: " " } }, "Город указан неверно"],
])("a form with %s", (_what, part, mistake) => {
  expect(validateCommunityDraft(draft(part))).toBe(mistake);
});

test("what is empty goes out as null, the rest without the spaces around it", () => {
  expect(buildCreateCommunityRequest(draft({ name: " Ятра ", address: " ", location: MINSK }))).toEqual({
    kind: "yatra",
    name: "Ятра",
    descriptionRu: null,
    address: null,
    location: MINSK,
    joinPolicy: "request_approval",
  });
});

test.each([
  [MINSK, "Минск, Беларусь"],
  [{ ...MINSK, country: "" }, "Минск"],
  [{ ...MINSK, country: null }, "Минск"],
  [{ ...MINSK, displayName: "г. Минск" }, "г. Минск"],
  [null, null],
])("the label of a place", (place, label) => {
  expect(locationLabel(place)).toBe(label);
});

test.each([
  [" М ", null, false],
  ["Ми", null, true],
  ["Минск, Беларусь", MINSK, false],
  ["Минск, Бел", MINSK, true],
])("whether «%s» is searched for", (text, place, searched) => {
  expect(shouldSearchGeo(text, place)).toBe(searched);
});
