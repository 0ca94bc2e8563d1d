import type { GeoPlace } from "../members";
import type { Portal } from "../portal";

const PLACES: [city: string, country: string | null, lat: number, lon: number, region?: string][] = [
  ["Москва", "Россия", 55.7558, 37.6173],
  ["Санкт-Петербург", "Россия", 59.9386, 30.3141],
  ["Новосибирск", "Россия", 55.0302, 82.9204],
  ["Екатеринбург", "Россия", 56.8389, 60.6057],
  ["Казань", "Россия", 55.7963, 49.1088],
  ["Нижний Новгород", "Россия", 56.3269, 44.0059],
  ["Великий Новгород", "Россия", 58.5228, 31.2699],
  ["Краснодар", "Россия", 45.0355, 38.9753],
  ["Красноярск", "Россия", 56.0153, 92.8932],
  ["Пушкин", "Россия", 59.7142, 30.3964, "Санкт-Петербург"],
  ["Пушкино", "Россия", 56.0104, 37.8471, "Московская область"],
  ["Пушкинские Горы", "Россия", 57.0222, 28.9086, "Псковская область"],
  ["Ростов-на-Дону", "Россия", 47.2225, 39.7187],
  ["Ростов", "Россия", 57.1914, 39.4139, "Ярославская область"],
  ["Самара", "Россия", 53.1959, 50.1002],
  ["Сочи", "Россия", 43.5855, 39.7231],
  ["Владивосток", "Россия", 43.1155, 131.8855],
  ["Минск", "Беларусь", 53.9023, 27.5619],
  ["Алматы", "Казахстан", 43.2389, 76.8897],
  ["Астана", "Казахстан", 51.1694, 71.4491],
  ["Тбилиси", "Грузия", 41.7151, 44.8271],
  ["Ереван", "Армения", 40.1872, 44.5152],
  ["Ташкент", "Узбекистан", 41.2995, 69.2401],
  ["Рига", "Латвия", 56.9496, 24.1052],
  ["Берлин", "Германия", 52.52, 13.405],
  ["Вриндаван", "Индия", 27.5806, 77.7006, "Уттар-Прадеш"],
  ["Маяпур", "Индия", 23.4382, 88.3923, "Западная Бенгалия"],
  ["Станция Восток", null, -78.4645, 106.8339],
];

/** The first place of this name. */
export function placeOf(name: string): GeoPlace {
  const [city, country, lat, lon] = PLACES.find(([known]) => known === name) ?? [name, null, 0, 0];
  return { city, country, lat, lon };
}

export function placesArea({ routes }: Portal): void {
  routes.member("GET /geo/search", ({ query }): GeoPlace[] => {
    const asked = normalized(query.get("q"));
    const country = normalized(query.get("country"));
    if (asked === "") return [];
    return PLACES.filter(
      ([city, itsCountry]) =>
        normalized(city).includes(asked) && (country === "" || normalized(itsCountry) === country),
    ).map(([city, itsCountry, lat, lon, region]) => ({
      city,
      country: itsCountry,
      lat,
      lon,
      displayName: [city, region, itsCountry].filter(Boolean).join(", "),
    }));
  });
}

function normalized(text: string | null): string {
  return (text ?? "").trim().toLowerCase().replaceAll("ё", "е");
}
