/*
 * Runs the two network checks of a screen and turns their progress into React state. Both share
 * one runner, which owns the phase, the error and the abort signal, while each check only reports
 * what it has found through `show`. Steps go one after the other, and results appear as they come
 * in.
 */
import { useEffect, useRef, useState } from "react";

import { createChatCallsApi } from "../calls-api";
import { describeMediaError, isPermissionDeniedMessage } from "./call-media";
import {
  ANSWERER_RUNS,
  buildProbePlan,
  type AnswererResult,
  type ProbeOutcome,
  type ProbeStep,
  type StepResult,
} from "./network-probe";
import { runAnswererProbe, runLoopback, runStep } from "./network-probe-runs";

import { screenErrorText } from "@/shell/api/error-text";
import { useSession } from "@/shell/session/session-context";

type Phase = "idle" | "running" | "done" | "error";

export type NetworkCheck = {
  phase: Phase;
  error: string | null;
  /** Null until the server has told. */
  turnConfigured: boolean | null;
  plan: readonly ProbeStep[];
  results: readonly StepResult[];
  loopback: ProbeOutcome;
};
export type AnswererCheck = {
  phase: Phase;
  error: string | null;
  results: readonly (AnswererResult & { label: string })[];
};

/**
 * The media wording is kept only when it speaks of a denied permission. Other failures, such as a
 * server request that didn't succeed, get the screen's general error text.
 */
function failureText(error: unknown): string {
  const text = describeMediaError(error, "android");
  return isPermissionDeniedMessage(text) ? text : screenErrorText("app/calls-probe", error, String(error));
}

/** The two checks of the calls' network. Leaving the screen ends them, and with them the microphone's use. */
export function useNetworkProbe() {
  const { api } = useSession();
  const [network, startNetwork] = useCheck<NetworkCheck>(
    { phase: "idle", error: null, turnConfigured: null, plan: [], results: [], loopback: "pending" },
    async (show, signal) => {
      // The shared start clears the results but knows nothing of the loopback, so a second run
      // would otherwise show the last verdict until its end.
      show({ loopback: "pending" });
      const { iceServers, turnConfigured } = await createChatCallsApi(api).iceServers();
      const plan = buildProbePlan(iceServers);
      show({ turnConfigured, plan });
      const results: StepResult[] = [];
      for (const step of plan) {
        results.push(await runStep(step, signal));
        if (signal.aborted) return;
        // A copy, since the local array goes on growing: what is already in the state must not
        // change under React.
        show({ results: [...results] });
      }
      // Without TURN there is no relay to loop through, so the loopback counts as failed without
      // being run.
      show({ loopback: turnConfigured ? await runLoopback(iceServers, signal) : "fail" });
    },
  );
  const [answerer, startAnswerer] = useCheck<AnswererCheck>(
    { phase: "idle", error: null, results: [] },
    async (show, signal) => {
      const { iceServers } = await createChatCallsApi(api).iceServers();
      const results: AnswererCheck["results"][number][] = [];
      for (const { label, options } of ANSWERER_RUNS) {
        if (signal.aborted) return;
        results.push({ label, ...(await runAnswererProbe(iceServers, options, signal)) });
        show({ results: [...results] });
      }
    },
  );
  return { network, startNetwork, answerer, startAnswerer };
}

/** One check at a time: what is pressed while it runs changes nothing. */
function useCheck<Check extends { phase: Phase; error: string | null; results: readonly unknown[] }>(
  idle: Check,
  run: (show: (found: Partial<Check>) => void, signal: AbortSignal) => Promise<void>,
) {
  const [check, setCheck] = useState(idle);
  // A ref, because it changes at once: a second press before the next render would still see the
  // old phase in the state. It also lets the cleanup abort whichever run is current.
  const running = useRef<AbortController | null>(null);
  useEffect(() => () => running.current?.abort(), []);

  async function start() {
    if (running.current) return;
    const controller = new AbortController();
    running.current = controller;
    setCheck((shown) => ({ ...shown, phase: "running", error: null, results: [] }));
    const show = (found: Partial<Check>) => setCheck((shown) => ({ ...shown, ...found }));
    try {
      await run(show, controller.signal);
      setCheck((shown) => ({ ...shown, phase: "done" }));
    } catch (error) {
      setCheck((shown) => ({ ...shown, phase: "error", error: failureText(error) }));
    }
    // Reached after success and failure alike; while the ref is set, `start` returns at once.
    running.current = null;
  }
  return [check, () => void start()] as const;
}
