/**
 * Declares the classes of ingredients and the limits for product data, report comments and
 * history; it only names the values and checks nothing itself.
 */
export const WELLNESS_INGREDIENT_CLASSES = [
  "meat",
  "fish",
  "egg",
  "dairy",
  "honey",
  "gelatin",
  "rennet",
  "onion",
  "garlic",
  "mushroom",
  "alcohol",
  "caffeine",
  "additive",
  "other",
] as const;

export const WELLNESS_PRODUCT_NAME_MAX = 160;
export const WELLNESS_PRODUCT_BRAND_MAX = 80;
export const WELLNESS_INGREDIENTS_RAW_MAX = 4000;
export const WELLNESS_REPORT_COMMENT_MAX = 1000;
export const WELLNESS_HISTORY_LIMIT = 200;
