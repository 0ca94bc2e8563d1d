import * as v from "valibot";

import type { ApiClient } from "@/shell/api/api-client";
import { amount, count, flag } from "@/shell/api/schema";

/** Where the server can deliver the member's notifications. */
const deliveryStatusSchema = v.object({
  /** Phones with the app. */
  app: amount,
  /** Browsers that subscribed to pushes on the site. */
  web: count,
  telegram: count,
  /** Browsers that have stopped taking them. */
  stale: count,
  reachable: flag,
});

export type DeliveryStatus = v.InferOutput<typeof deliveryStatusSchema>;

export type DeliveryStatusApi = { status(): Promise<DeliveryStatus> };

export function createDeliveryStatusApi(api: ApiClient): DeliveryStatusApi {
  return {
    status: () => api.request("/notifications/delivery-status", { reply: deliveryStatusSchema }),
  };
}
