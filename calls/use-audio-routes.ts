/*
 * Keeps the phone's latest sound report as parsed state, empty until the first one comes. It
 * subscribes once per mount, and each report also calls the newest onReport.
 */
import { useEffect, useEffectEvent, useState } from "react";

import { EMPTY_AUDIO_ROUTE_STATE, parseAudioRouteEvent, type AudioRouteState } from "./audio-routes";

import { onAudioRoutes } from "@/platform/in-call-audio";

/** Where the phone says that sound can come out, and does. */
export function useAudioRoutes(onReport?: () => void): AudioRouteState {
  const [routes, setRoutes] = useState(EMPTY_AUDIO_ROUTE_STATE);
  const tell = useEffectEvent(() => onReport?.());
  useEffect(
    () =>
      onAudioRoutes((report) => {
        setRoutes(parseAudioRouteEvent(report));
        tell();
      }),
    [],
  );
  return routes;
}
