import { currentAppPhase, onAppPhaseChange } from "@/platform/app-state";
import { openEventSource, type EventSourceConnection } from "@/platform/event-source";
import { addListener } from "@/shell/listeners";
import type { RefreshResult } from "@/shell/session/token-authority";
import { createStore } from "@/shell/store";

/** One event of the server. Whoever takes it checks the fields of its type. */
export type ChatStreamEvent = { type: string } & Record<string, unknown>;

export type ChatStreamHandle = {
  /** Calls the listener with every event; the result removes it. */
  subscribe(listener: (event: ChatStreamEvent) => void): () => void;
  /** Calls the listener whenever events may have been missed; the result removes it. */
  onResync(listener: () => void): () => void;
  /** Calls the listener when a member's stream first opens: what happened before then never came by it. */
  onFirstOpen(listener: () => void): () => void;
};

export type HoldableChatStream = ChatStreamHandle & {
  /**
   * Keeps the stream open in the background too, until the result is called. Each holder has its own hold: the
   * stream closes there with the last one.
   */
  keepOpen(): () => void;
};

export type ChatStreamSession = {
  apiOrigin: string;
  cookieSession: boolean;
  getAccessToken(): string | null;
  refreshAccessToken(): Promise<RefreshResult>;
};

export type ChatStream = HoldableChatStream & {
  /** Keeps the stream open for a signed-in member until the result is called. Listeners outlive it. */
  start(session: ChatStreamSession): () => void;
};

const ROTATION_MS = 600_000;

export function streamBackoffMs(failures: number): number {
  return Math.min(15_000, 1000 * 2 ** Math.min(Math.max(0, Math.floor(failures)), 4));
}

export function createChatStream(): ChatStream {
  const eventListeners = new Set<(event: ChatStreamEvent) => void>();
  const resyncListeners = new Set<() => void>();
  const firstOpenListeners = new Set<() => void>();
  const holds = createStore(0);

  function announceResync(): void {
    callEach(resyncListeners, (listener) => listener());
  }

  function start(session: ChatStreamSession): () => void {
    let connection: EventSourceConnection | null = null;
    let timer: ReturnType<typeof setTimeout> | undefined;
    let failures = 0;
    let openedBefore = false;
    let stopped = false;

    const isWanted = () => currentAppPhase() !== "background" || holds.get() > 0;

    function tearDown(): void {
      clearTimeout(timer);
      timer = undefined;
      connection?.close();
      connection = null;
    }

    function connect(): void {
      tearDown();
      const token = session.getAccessToken();
      if (!token && !session.cookieSession) return;
      connection = openEventSource(
        `${session.apiOrigin}/chat/stream`,
        { headers: token ? { Authorization: `Bearer ${token}` } : {}, cookies: session.cookieSession },
        {
          onOpen: opened,
          onEvent(name, data) {
            const event = name === "chat" ? parseEvent(data) : null;
            if (event) callEach(eventListeners, (listener) => listener(event));
          },
          onError: (status) => void (status === 401 ? refused() : reconnect()),
          // Servers and proxies end streams in good order too; waiting for the rotation would miss calls.
          onEnd: reconnect,
        },
      );
    }

    function opened(): void {
      failures = 0;
      clearTimeout(timer);
      timer = setTimeout(connect, ROTATION_MS);
      if (openedBefore) announceResync();
      else callEach(firstOpenListeners, (listener) => listener());
      openedBefore = true;
    }

    /** The return to the foreground connects anew, so in the background nothing is tried unless it is held open. */
    function reconnect(): void {
      tearDown();
      if (!isWanted()) return;
      timer = setTimeout(connect, streamBackoffMs(failures));
      failures += 1;
    }

    async function refused(): Promise<void> {
      const refresh = await session.refreshAccessToken().catch(() => null);
      if (stopped) return;
      if (refresh?.kind === "rejected") tearDown();
      else reconnect();
    }

    /** For a change that may have made the stream wanted, or not wanted any more. */
    function follow(): void {
      if (!isWanted()) tearDown();
      else if (!connection && timer === undefined) connect();
    }

    const unfollowHolds = holds.subscribe(follow);
    const unwatchApp = onAppPhaseChange((phase) => {
      if (phase === "background") follow();
      if (phase !== "active") return;
      failures = 0;
      connect();
      announceResync();
    });
    connect();

    return () => {
      stopped = true;
      unfollowHolds();
      unwatchApp();
      tearDown();
    };
  }

  return {
    subscribe: (listener) => addListener(eventListeners, listener),
    onResync: (listener) => addListener(resyncListeners, listener),
    onFirstOpen: (listener) => addListener(firstOpenListeners, listener),
    keepOpen() {
      let held = true;
      holds.set(holds.get() + 1);
      return () => {
        if (held) holds.set(holds.get() - 1);
        held = false;
      };
    },
    start,
  };
}

/** One listener's failure must not cost the others an event: it may be an incoming call. */
function callEach<T>(listeners: ReadonlySet<T>, call: (listener: T) => void): void {
  for (const listener of [...listeners]) {
    if (!listeners.has(listener)) continue;
    try {
      call(listener);
    } catch (error) {
      console.warn("[stream]", error);
    }
  }
}

function isEvent(value: unknown): value is ChatStreamEvent {
  return typeof value === "object" && value !== null && "type" in value && typeof value.type === "string";
}

function parseEvent(data: string): ChatStreamEvent | null {
  try {
    const event: unknown = JSON.parse(data);
    return isEvent(event) ? event : null;
  } catch {
    return null;
  }
}
