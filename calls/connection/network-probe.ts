import type { IceServer } from "../call-records";
import type { ParsedCandidate } from "./ice-servers";

export type ProbeTransport = "stun" | "relay-udp" | "relay-tcp" | "relay-tls";
export type ProbeOutcome = "pending" | "ok" | "fail";

/** One server reached in one way. */
export type ProbeStep = {
  transport: ProbeTransport;
  label: string;
  servers: [IceServer];
  /** The candidate that proves that it was reached. */
  expects: "srflx" | "relay";
};
/** `ms` until it succeeded; null when it failed. */
export type StepResult = { transport: ProbeTransport; outcome: "ok" | "fail"; ms: number | null };

const STEPS: readonly Omit<ProbeStep, "servers">[] = [
  { transport: "stun", label: "STUN: свой внешний адрес", expects: "srflx" },
  { transport: "relay-udp", label: "TURN по UDP", expects: "relay" },
  { transport: "relay-tcp", label: "TURN по TCP", expects: "relay" },
  { transport: "relay-tls", label: "TURN по TLS", expects: "relay" },
];

function transportOf(url: string): ProbeTransport | null {
  if (url.startsWith("stun:")) return "stun";
  if (url.startsWith("turns:")) return "relay-tls";
  if (!url.startsWith("turn:")) return null;
  return /transport=tcp/i.test(url) ? "relay-tcp" : "relay-udp";
}

/** One step for each way that the servers offer, through the first of them. */
export function buildProbePlan(servers: readonly IceServer[]): ProbeStep[] {
  const addresses = servers.flatMap(({ urls, ...signIn }) => urls.map((url) => ({ url, signIn })));
  return STEPS.flatMap((step) => {
    const first = addresses.find(({ url }) => transportOf(url) === step.transport);
    return first ? [{ ...step, servers: [{ urls: [first.url], ...first.signIn }] }] : [];
  });
}

export function judgeStep({ expects }: ProbeStep, candidates: readonly ParsedCandidate[]): boolean {
  return candidates.some(({ type }) => type === expects);
}

const SUMMARY_WORDS: Record<ProbeOutcome, string> = { ok: "да", fail: "нет", pending: "—" };

/** One line for a report: each way, then the loopback through the relay. */
export function formatSummary(results: readonly StepResult[], loopback: ProbeOutcome): string {
  const ways = STEPS.map(
    ({ transport }) => results.find((result) => result.transport === transport)?.outcome ?? "pending",
  );
  return [...ways, loopback].map((outcome) => SUMMARY_WORDS[outcome]).join(" | ");
}

/** What is different in one run of the answering side. */
export type AnswererOptions = {
  addLocalTrackFirst?: boolean;
  applyRemoteCandidateBeforeAnswer?: boolean;
  useUnreachableEarlyCandidate?: boolean;
  continualGathering?: boolean;
};
export type AnswererResult = { candidateTypes: string[]; ms: number; timedOut: boolean };

const EARLY_CANDIDATE = { addLocalTrackFirst: true, applyRemoteCandidateBeforeAnswer: true };

/** Each narrows down further what keeps a call from connecting. */
export const ANSWERER_RUNS: readonly { label: string; options: AnswererOptions }[] = [
  { label: "Без трека", options: {} },
  { label: "С микрофоном до offer’а", options: { addLocalTrackFirst: true } },
  { label: "Плюс ранний LAN-кандидат (старый порядок)", options: EARLY_CANDIDATE },
  {
    label: "Ранний НЕДОСТИЖИМЫЙ кандидат",
    options: { ...EARLY_CANDIDATE, useUnreachableEarlyCandidate: true },
  },
  {
    label: "Ранний LAN-кандидат + gather_continually",
    options: { ...EARLY_CANDIDATE, continualGathering: true },
  },
];
