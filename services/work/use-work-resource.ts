import { useEffect, useState } from "react";

import { createWorkApi, type WorkApi } from "./work-api";
import { createWorkResource } from "./work-resource";

import { useReloadWhenOnline } from "@/shell/connectivity/use-connectivity";
import { useSession } from "@/shell/session/session-context";
import { useStore } from "@/shell/store";

/** What `fetch` asks for first is what the page shows: one about another thing is keyed by its id. */
export function useWorkResource<T>(
  fetch: (work: WorkApi, signal: AbortSignal) => Promise<T>,
  failure = "Не удалось загрузить данные",
) {
  const { api } = useSession();
  const [resource] = useState(() =>
    createWorkResource((signal) => fetch(createWorkApi(api), signal), failure),
  );
  const { data, error } = useStore(resource);
  useEffect(() => {
    resource.reload();
    return resource.stop;
  }, [resource]);
  useReloadWhenOnline(error !== null, resource.reload);
  return { data, error, reload: resource.reload };
}
