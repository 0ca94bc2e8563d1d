/*
 * Measures what the network lets through by opening short-lived peer connections and watching
 * their candidates or a message between them. Each run opens its connections through
 * `withConnections`, which closes them, and waits in `firstOutcome`, which turns errors, time
 * limits and aborts into an ordinary result. `runStep` and `runLoopback` judge servers, while
 * `runAnswererProbe` replays the answering side of a call and times it. Its preparations, the
 * microphone and the offer, lie outside `firstOutcome`, so an error there rejects the run.
 */
import type { IceServer } from "../call-records";
import { normalizeIceServers, parseCandidate, type ParsedCandidate } from "./ice-servers";
import {
  judgeStep,
  type AnswererOptions,
  type AnswererResult,
  type ProbeStep,
  type StepResult,
} from "./network-probe";

import { captureMedia, createPeerConnection, releaseStream } from "@/platform/webrtc";
import type { CallMediaStream, IceCandidate, PeerConnection } from "@/platform/webrtc-types";

const STEP_LIMIT_MS = 8000;
/**
 * Covers the whole exchange between two connections, from the first offer to the arrival of the
 * message.
 */
const LOOPBACK_LIMIT_MS = 12_000;
const EARLY_CANDIDATE_LIMIT_MS = 2000;
/** Lies in a range that belongs to no network. */
const UNREACHABLE_CANDIDATE = "candidate:1 1 udp 2130706431 192.0.2.1 54321 typ host";

type Open = typeof createPeerConnection;

/** Whatever becomes of the run, its connections end with it. */
async function withConnections<Result>(run: (open: Open) => Promise<Result>): Promise<Result> {
  const opened: PeerConnection[] = [];
  try {
    // The `await` matters: without it, `finally` would close the connections as soon as the run
    // had started.
    return await run((...args) => {
      const connection = createPeerConnection(...args);
      // Noted as soon as it exists, so it is closed even when the run throws right afterwards.
      opened.push(connection);
      return connection;
    });
  } finally {
    for (const connection of opened) connection.close();
  }
}

/** The first outcome counts. A run that fails, lasts too long or is called off gives `otherwise`. */
function firstOutcome<Outcome>(
  { limitMs, otherwise, signal }: { limitMs: number; otherwise: Outcome; signal?: AbortSignal },
  run: (settle: (outcome: Outcome) => void) => Promise<void>,
): Promise<Outcome> {
  return new Promise((resolve) => {
    const giveUp = () => settle(otherwise);
    const timer = setTimeout(giveUp, limitMs);
    // Later calls change nothing, as a promise resolves once. Timer and listener go with the
    // first, so nothing is left behind.
    const settle = (outcome: Outcome) => {
      clearTimeout(timer);
      signal?.removeEventListener("abort", giveUp);
      resolve(outcome);
    };
    // A signal that was aborted earlier fires no event any more, so it has to be checked here. The
    // run then never starts.
    if (signal?.aborted) return giveUp();
    signal?.addEventListener("abort", giveUp);
    // Reaching the end of the run settles nothing; only `settle`, an error, the limit or the
    // signal does. Errors that come after the outcome end up here too and have no effect.
    run(settle).catch(giveUp);
  });
}

const msSince = (startedAt: number) => Math.round(performance.now() - startedAt);

/** Whether one server can be reached in one way. */
export function runStep(step: ProbeStep, signal?: AbortSignal): Promise<StepResult> {
  const { transport, servers, expects } = step;
  const startedAt = performance.now();
  const candidates: ParsedCandidate[] = [];
  return withConnections(async (open) => {
    const outcome = await firstOutcome<StepResult["outcome"]>(
      { limitMs: STEP_LIMIT_MS, otherwise: "fail", signal },
      async (settle) => {
        const connection = open(
          { iceServers: servers, iceTransportPolicy: expects === "relay" ? "relay" : "all" },
          {
            onCandidate(candidate) {
              // Null marks the end of gathering. The candidates so far are judged before that, so
              // for a relay step "host" then "relay" gives "ok", while "host" then null gives
              // "fail" without waiting for the limit.
              const parsed = candidate && parseCandidate(candidate.candidate);
              if (parsed) candidates.push(parsed);
              if (judgeStep(step, candidates)) settle("ok");
              else if (!candidate) settle("fail");
            },
          },
        );
        // Without a channel or a track the offer would have nothing to connect, and no candidates
        // would be gathered.
        connection.createChannel("probe");
        // Setting the local description is what starts the gathering.
        await connection.setLocalDescription(await connection.createOffer());
      },
    );
    return { transport, outcome, ms: outcome === "ok" ? msSince(startedAt) : null };
  });
}

/** Whether data really passes through the relay: between two connections of this phone that may use nothing else. */
export async function runLoopback(
  servers: readonly IceServer[],
  signal?: AbortSignal,
): Promise<StepResult["outcome"]> {
  // The prefix fits both "turn:" and "turns:".
  const relays = servers.filter(({ urls }) => urls.some((url) => url.startsWith("turn")));
  if (relays.length === 0) return "fail";
  return withConnections((open) =>
    firstOutcome<StepResult["outcome"]>(
      { limitMs: LOOPBACK_LIMIT_MS, otherwise: "fail", signal },
      async (settle) => {
        // The promise below puts its `resolve` here at once, so `agreed` is the real one long
        // before it is called.
        let agreed = () => {};
        const agreement = new Promise<void>((resolve) => (agreed = resolve));
        // Before both know of each other, neither takes a candidate.
        const passTo = (other: () => PeerConnection) => async (candidate: IceCandidate | null) => {
          await agreement;
          if (candidate)
            await other()
              .addIceCandidate(candidate)
              .catch(() => undefined);
        };
        const configuration = { iceServers: relays, iceTransportPolicy: "relay" } as const;
        const a: PeerConnection = open(configuration, { onCandidate: passTo(() => b) });
        const b: PeerConnection = open(configuration, {
          onCandidate: passTo(() => a),
          // An open channel isn't enough: the text has to arrive at `b`.
          onChannel: (channel) => channel.onMessage((text) => text === "ping" && settle("ok")),
        });
        // Has to come before the offer, which otherwise wouldn't mention a channel.
        const loop = a.createChannel("loop");
        loop.onOpen(() => loop.send("ping"));

        const offer = await a.createOffer();
        await a.setLocalDescription(offer);
        await b.setRemoteDescription(offer);
        const answer = await b.createAnswer();
        await b.setLocalDescription(answer);
        await a.setRemoteDescription(answer);
        // Both sides have their remote description now, so the candidates held back can go across.
        agreed();
      },
    ),
  );
}

/** What the side that answers a call finds out about its own network, and how long that takes. */
export async function runAnswererProbe(
  servers: readonly IceServer[],
  options: AnswererOptions = {},
  signal?: AbortSignal,
): Promise<AnswererResult> {
  // Asked for before any connection opens, so the time that the member takes to allow it isn't
  // measured.
  const microphone = options.addLocalTrackFirst ? await captureMedia({ audio: true, video: false }) : null;
  try {
    return await withConnections((open) => answerAsInCall(open, servers, options, microphone, signal));
  } finally {
    // Comes after `withConnections` has closed both connections, also when the probe fails.
    if (microphone) releaseStream(microphone);
  }
}

async function answerAsInCall(
  open: Open,
  servers: readonly IceServer[],
  options: AnswererOptions,
  microphone: CallMediaStream | null,
  signal?: AbortSignal,
): Promise<AnswererResult> {
  // The offer is complete before the clock starts, so `ms` covers only the answering side.
  const { offer, candidates } = await offerAsInCall(open, options);
  const types = new Set<string>();
  // Does nothing until the run below replaces it, which happens before the local description
  // starts the gathering.
  let finish = () => {};
  const answerer = open(
    {
      iceServers: normalizeIceServers(servers),
      ...(options.continualGathering && { continualGatheringPolicy: "gather_continually" }),
    },
    {
      onCandidate(candidate) {
        const parsed = candidate && parseCandidate(candidate.candidate);
        if (parsed) types.add(parsed.type);
        if (!candidate) finish();
      },
    },
  );
  // Added before the offer is applied, so that the answer can include the microphone.
  if (microphone) {
    for (const track of microphone.getTracks()) answerer.addTrack(track, microphone);
  }

  const startedAt = performance.now();
  // `otherwise` is true, so `timedOut` also comes back true after an error or an abort, not just
  // after the limit.
  const limits = { limitMs: STEP_LIMIT_MS, otherwise: true, signal };
  const timedOut = await firstOutcome(limits, async (settle) => {
    finish = () => settle(false);
    await answerer.setRemoteDescription(offer);
    for (const candidate of candidates) {
      await answerer.addIceCandidate({ candidate, sdpMid: "0", sdpMLineIndex: 0 }).catch(() => undefined);
    }
    await answerer.setLocalDescription(await answerer.createAnswer());
  });
  // Each type appears once, in the order of discovery, and those found before a timeout are kept.
  return { candidateTypes: [...types], ms: msSince(startedAt), timedOut };
}

/** The offer, with the candidates that reach the other side before its answer. */
async function offerAsInCall(open: Open, options: AnswererOptions) {
  const found: string[] = [];
  const caller = open(
    { iceServers: [] },
    { onCandidate: (candidate) => candidate && found.push(candidate.candidate) },
  );
  // An offer needs some content: audio to match the microphone, or else a data channel.
  if (options.addLocalTrackFirst) caller.receiveAudio();
  else caller.createChannel("answerer-probe");
  const offer = await caller.createOffer();
  await caller.setLocalDescription(offer);
  if (!options.applyRemoteCandidateBeforeAnswer) return { offer, candidates: [] };
  if (options.useUnreachableEarlyCandidate) return { offer, candidates: [UNREACHABLE_CANDIDATE] };
  await waitForSome(found);
  // A copy, since `found` may grow while the answerer works through the list.
  return { offer, candidates: [...found] };
}

/**
 * Looks every 20 ms and gives up quietly after the limit, so the list may still be empty
 * afterwards. It doesn't listen to the abort signal.
 */
async function waitForSome(list: readonly unknown[]): Promise<void> {
  const until = performance.now() + EARLY_CANDIDATE_LIMIT_MS;
  while (list.length === 0 && performance.now() < until)
    await new Promise((resolve) => setTimeout(resolve, 20));
}
