/** An order in one of them is closed. */
export const MARKET_ORDER_FINAL_STATUSES = ["completed", "declined_by_seller", "cancelled_by_buyer"] as const;
