/** Settings: where the portal's two installations live. */
export const PRODUCTION_ORIGINS = {
  ru: { api: "https://api.talinkora.example", web: "https://talinkora.example" },
  com: { api: "https://api.com.talinkora.example", web: "https://com.talinkora.example" },
} as const;

export const PRODUCTION_API_ORIGINS: readonly string[] = [
  PRODUCTION_ORIGINS.ru.api,
  PRODUCTION_ORIGINS.com.api,
];
