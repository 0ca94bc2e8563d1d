import { useState } from "react";

import { createServicesApi, type Service } from "./portal-services";
import { quickPinsStore } from "./quick-pins-store";
import { describeServicesError } from "./services-error";

import { useReloadWhenOnline } from "@/shell/connectivity/use-connectivity";
import { usePagedList } from "@/shell/lists/use-paged-list";
import { useSession } from "@/shell/session/session-context";
import { useInView } from "@/shell/use-app-in-front";

export type Services = {
  /** None until a first load succeeds; kept while later ones run or fail. */
  services: readonly Service[] | null;
  error: string | null;
  refreshing: boolean;
  /** Unlike a load that the return to the screen brings about, a retry is shown. */
  retrying: boolean;
  refresh: () => void;
  retry: () => void;
};

/** The portal's services, loaded anew whenever the screen comes to the front. */
export function useServices(): Services {
  const { api } = useSession();
  const { items, error, loading, refreshing, load, refresh } = usePagedList<Service, never>({
    enabled: useInView(),
    keepFormerList: true,
    fetchPage: async () => {
      const services = await createServicesApi(api).list();
      // An overtaken answer is still a true one for the pins.
      void quickPinsStore.reconcile(services);
      return { items: services, next: null };
    },
    keyOf: ({ id }) => String(id),
    describeError: describeServicesError,
  });
  const [retrying, setRetrying] = useState(false);
  if (retrying && !loading) setRetrying(false);
  const retry = () => {
    setRetrying(true);
    load();
  };
  useReloadWhenOnline(error !== null, retry);
  return { services: items, error, refreshing, retrying, refresh, retry };
}
