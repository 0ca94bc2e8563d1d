import { useEffect, useEffectEvent, useRef, useState } from "react";

import type { BoostStatus } from "../records";
import { describeUnionError, type UnionApi } from "../union-api";
import { tickBoost } from "./boost";

import { confirmTap } from "@/shell/ui/haptics";
import type { useLateFailure } from "@/shell/use-late-failure";
import { useSingleAction } from "@/shell/use-single-action";

export type Boost = {
  /** Null until the portal has told. */
  status: BoostStatus | null;
  busy: boolean;
  /** Why it could not be switched on the last time. */
  error: string | null;
  /** `tellLate` is that of the sheet, which alone shows the error. */
  activate: (onActivated: () => void, tellLate: ReturnType<typeof useLateFailure>) => void;
};

/** Whether the member's profile is shown before the others, and for how long still. */
export function useBoost(unionApi: UnionApi): Boost {
  const { busy, run } = useSingleAction();
  const [error, setError] = useState<string | null>(null);
  const [answer, setAnswer] = useState<{ status: BoostStatus; at: number } | null>(null);
  const [secondsSince, setSecondsSince] = useState(0);
  const status = answer && tickBoost(answer.status, secondsSince);

  const receive = (received: BoostStatus) => {
    setAnswer({ status: received, at: Date.now() });
    setSecondsSince(0);
  };

  const switchedOn = useRef(false);
  // What was asked before it was switched on may come after that.
  const receiveFirst = useEffectEvent((first: BoostStatus) => {
    if (!switchedOn.current) receive(first);
  });
  useEffect(() => {
    let left = false;
    unionApi.boostStatus().then(
      (first) => {
        if (!left) receiveFirst(first);
      },
      () => undefined,
    );
    return () => {
      left = true;
    };
  }, [unionApi]);

  const countsFrom = status?.active ? answer?.at : undefined;
  useEffect(() => {
    if (countsFrom === undefined) return;
    let timer: ReturnType<typeof setTimeout>;
    // Timers stand still while the phone sleeps, and its clock need not agree with the portal's.
    const msSince = () => Math.max(0, Date.now() - countsFrom);
    const waitForNext = () => {
      timer = setTimeout(
        () => {
          setSecondsSince(Math.floor(msSince() / 1000));
          waitForNext();
        },
        1000 - (msSince() % 1000),
      );
    };
    waitForNext();
    return () => clearTimeout(timer);
  }, [countsFrom]);

  const activate: Boost["activate"] = (onActivated, tellLate) =>
    run(async () => {
      confirmTap();
      setError(null);
      try {
        const activated = await unionApi.activateBoost().catch(async (failure) => {
          // Only the answer may have been lost, or it runs already.
          const now = await unionApi.boostStatus().catch(() => null);
          if (now?.active) return now;
          throw failure;
        });
        switchedOn.current = true;
        receive(activated);
        onActivated();
      } catch (failure) {
        const message = describeUnionError(failure, "Не удалось включить «Внимание».");
        if (!tellLate(failure, message)) setError(message);
      }
    });
  return { status, busy, error, activate };
}
