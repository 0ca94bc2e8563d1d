import { useEffect, useEffectEvent, useRef, useState } from "react";

import { createAstroApi } from "./astro-api";
import { ASTRO_BIRTH_DATA_PATH, ASTRO_CHART_PATH, todayStateOf, type TodayState } from "./today-description";

import { onAppPhaseChange } from "@/platform/app-state";
import { serviceUrl } from "@/services/portal-services";
import type { ApiClient } from "@/shell/api/api-client";
import { logErrorDetails } from "@/shell/api/error-text";
import { useReloadWhenOnline } from "@/shell/connectivity/use-connectivity";
import { createLoadedRecord } from "@/shell/loaded-record";
import { openWebPortal, portalOpener } from "@/shell/portal/open-web-portal";
import { useSession } from "@/shell/session/session-context";
import { useStore } from "@/shell/store";
import { appVariant } from "@/shell/variant/app-variant";

function createTodayRecord(api: ApiClient) {
  const astro = createAstroApi(api);
  let askedOn = "";
  const record = createLoadedRecord<TodayState, TodayState>(
    async () => {
      askedOn = new Date().toDateString();
      return todayStateOf({ kind: "loaded", today: await astro.today() });
    },
    (error) => {
      logErrorDetails("astro/today", error);
      return todayStateOf({ kind: "failed", error });
    },
  );
  return { ...record, isOfToday: () => askedOn === new Date().toDateString() };
}

/** The member's day, and the ways to the pages of the site that it rests on. */
export function useAstroToday() {
  const { api } = useSession();
  const [record] = useState(() => createTodayRecord(api));
  const { data, error, loading } = useStore(record);
  const [pulled, setPulled] = useState(false);
  const [linkError, setLinkError] = useState<string | null>(null);
  const awaitsBirthData = useRef(false);
  const state: TodayState = error ?? data ?? { kind: "loading" };

  const load = (byPull: boolean) => {
    setPulled(byPull);
    void record.load();
  };
  useEffect(() => void record.load(), [record]);
  useReloadWhenOnline(state.kind === "error", () => load(false));

  const comeBack = useEffectEvent(() => {
    // A screen that was left open overnight would call yesterday today.
    if (!awaitsBirthData.current && record.isOfToday()) return;
    awaitsBirthData.current = false;
    load(false);
  });
  useEffect(
    () =>
      onAppPhaseChange((phase) => {
        if (phase === "active") comeBack();
      }),
    [],
  );

  const openSitePage = async (path: string) => {
    setLinkError(null);
    const result = await openWebPortal(serviceUrl(appVariant().webOrigin, path), portalOpener);
    if (result.kind === "opened") return;
    awaitsBirthData.current = false;
    setLinkError(result.message);
  };
  return {
    state,
    busy: loading && !pulled,
    refreshing: loading && pulled,
    linkError,
    retry: () => load(false),
    refresh: () => load(true),
    openChart: () => void openSitePage(ASTRO_CHART_PATH),
    /** The day is loaded again once the member is back. */
    openBirthData: () => {
      awaitsBirthData.current = true;
      void openSitePage(ASTRO_BIRTH_DATA_PATH);
    },
  };
}
