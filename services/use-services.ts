import { useIsFocused } from "expo-router";
import { useEffect, useEffectEvent, useRef, useState } from "react";

import { createServicesApi, type Service } from "./catalogue";
import { quickPinsStore } from "./quick-pins-store";
import { describeServicesError } from "./services-error";

import { useReloadWhenOnline } from "@/shell/connectivity/use-connectivity";
import { useSession } from "@/shell/session/session-context";

export type Services = {
  /** None until a first load succeeds; kept while later ones run or fail. */
  services: Service[] | null;
  error: string | null;
  refreshing: boolean;
  retrying: boolean;
  refresh: () => void;
  retry: () => void;
};

/** The portal's services, loaded anew whenever the screen gains focus. */
export function useServices(): Services {
  const { api } = useSession();
  const [services, setServices] = useState<Service[] | null>(null);
  const [error, setError] = useState<string | null>(null);
  const [refreshing, setRefreshing] = useState(false);
  const [retrying, setRetrying] = useState(false);
  const latestLoad = useRef(0);

  const load = () => {
    latestLoad.current += 1;
    const load = latestLoad.current;
    const finish = (show: () => void) => {
      if (load !== latestLoad.current) return;
      show();
      setRefreshing(false);
      setRetrying(false);
    };
    createServicesApi(api)
      .list()
      .then(
        (list) => {
          // An overtaken answer is still a true one for the pins.
          void quickPinsStore.reconcile(list);
          finish(() => {
            setServices(list);
            setError(null);
          });
        },
        (failure) => finish(() => setError(describeServicesError(failure))),
      );
  };
  const refresh = () => {
    setRefreshing(true);
    load();
  };
  const retry = () => {
    setRetrying(true);
    load();
  };

  const focused = useIsFocused();
  const loadOnFocus = useEffectEvent(load);
  useEffect(() => {
    if (focused) loadOnFocus();
  }, [focused]);
  useReloadWhenOnline(error !== null, retry);

  return { services, error, refreshing, retrying, refresh, retry };
}
