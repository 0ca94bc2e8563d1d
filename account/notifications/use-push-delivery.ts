import { useIsFocused } from "expo-router";
import { useEffect, useState } from "react";

import { describeDeviceDelivery, type DeliveryVerdict } from "./push-delivery";
import { createDeliveryCheck } from "./push-delivery-check";

import { useReloadWhenOnline } from "@/shell/connectivity/use-connectivity";
import { useSession } from "@/shell/session/session-context";
import { useStore } from "@/shell/store";
import { useSingleAction } from "@/shell/use-single-action";
import { appVariant } from "@/shell/variant/app-variant";

/** Whether notifications reach this phone, and the one thing to do if they don't. */
export function usePushDelivery(): { verdict: DeliveryVerdict; busy: boolean; act: () => void } {
  const { api } = useSession();
  const focused = useIsFocused();
  const [delivery] = useState(() => createDeliveryCheck(api));
  const facts = useStore(delivery);
  const { busy, run } = useSingleAction();

  useEffect(() => delivery.start(), [delivery]);
  useEffect(() => {
    if (focused) void delivery.check("focus");
  }, [delivery, focused]);
  useReloadWhenOnline(facts.statusFailed, () => void delivery.check("manual"));

  const verdict = describeDeviceDelivery(facts, appVariant().appDownloadPage);
  return { verdict, busy, act: () => run(() => delivery.act(verdict.action)) };
}
