import * as v from "valibot";

import type { ApiClient } from "@/shell/api/api-client";
import { maybe, time } from "@/shell/api/schema";

const accountDeletionSchema = v.object({
  /** When deletion was asked for. Unreadable, it must not count as "never". */
  pendingDeletionAt: v.nullish(v.string()),
  /** From then on it can't be taken back. */
  deletionEligibleAt: maybe(time),
});

export type AccountDeletionStatus = v.InferOutput<typeof accountDeletionSchema>;

export type AccountDeletionApi = {
  status(): Promise<AccountDeletionStatus>;
  request(): Promise<AccountDeletionStatus>;
  cancel(): Promise<AccountDeletionStatus>;
};

export function createAccountDeletionApi(api: ApiClient): AccountDeletionApi {
  const reply = accountDeletionSchema;
  return {
    status: () => api.request("/users/me", { reply }),
    request: () => api.request("/profile/delete-request", { method: "POST", reply }),
    cancel: () => api.request("/profile/delete-request", { method: "DELETE", reply }),
  };
}
