/** The least height of a tile in the services grid and of its placeholder. */
export const SERVICE_CARD_MIN_HEIGHT = 144;
