import type { Engine } from "./engine";
import { SharedObject } from "./expo-objects";

type Header = [name: string, value: string];
type RequestBody = { string?: string };
type RequestInit = { method?: string; headers?: Header[]; redirect?: "follow" | "error" | "manual" };

/** An answer's content as it comes in. */
export async function* partsOf(answer: Response | null): AsyncGenerator<Uint8Array> {
  const reader = answer?.body?.getReader();
  for (let part = await reader?.read(); part?.value; part = await reader?.read()) yield part.value;
}

/** Real requests, by both ways that the phone has for them. */
export class Network {
  /** How many answers are awaited; a stream counts until it begins. */
  waiting = 0;
  private readonly end = new AbortController();

  constructor(private readonly engine: Engine) {}

  stop(): void {
    this.end.abort();
  }

  /** React Native's own. */
  readonly networking = {
    sendRequest: async (
      method: string,
      url: string,
      id: number,
      headers: Header[],
      { string: body }: RequestBody,
      kind: string,
    ) => {
      const tell = (event: string, ...news: unknown[]) => this.engine.emit(event, [id, ...news]);
      try {
        const response = await this.send(url, { method, headers, body });
        tell(
          "didReceiveNetworkResponse",
          response.status,
          Object.fromEntries(response.headers),
          response.url,
        );
        const content = Buffer.from(await response.arrayBuffer());
        tell("didReceiveNetworkData", content.toString(kind === "text" ? "utf8" : "base64"));
        tell("didCompleteNetworkResponse", null, false);
      } catch (error) {
        if (!this.end.signal.aborted) tell("didCompleteNetworkResponse", String(error), false);
      }
    },
    abortRequest: () => undefined,
    addListener: () => undefined,
    removeListeners: () => undefined,
  };

  /** Expo's, which can read an answer while it comes. */
  expoFetch() {
    const { engine } = this;
    const send = this.send.bind(this);

    class NativeResponse extends SharedObject {
      answer: Response | null = null;
      get _rawHeaders() {
        return [...(this.answer?.headers ?? [])];
      }
      get status() {
        return this.answer?.status ?? -1;
      }
      get statusText() {
        return this.answer?.statusText ?? "";
      }
      get url() {
        return this.answer?.url ?? "";
      }
      get redirected() {
        return this.answer?.redirected ?? false;
      }
      async arrayBuffer() {
        return engine.ownBytes((await this.answer?.arrayBuffer()) ?? new ArrayBuffer()).buffer;
      }
      text() {
        return this.answer?.text();
      }
      async startStreaming() {
        void this.stream();
        return null;
      }
      cancelStreaming() {}

      private async stream() {
        try {
          for await (const part of partsOf(this.answer)) {
            this.emit("didReceiveResponseData", engine.ownBytes(part));
          }
          this.emit("didComplete");
        } catch (error) {
          this.emit("didFailWithError", String(error));
        }
      }
    }

    class NativeRequest extends SharedObject {
      private readonly cancellation = new AbortController();
      constructor(private readonly response: NativeResponse) {
        super();
      }
      async start(url: string, init: RequestInit, body: Uint8Array | null) {
        this.response.answer = await send(url, { ...init, body }, this.cancellation.signal);
      }
      cancel() {
        this.cancellation.abort();
      }
    }
    return { NativeRequest, NativeResponse };
  }

  private async send(url: string, init: object, signal?: AbortSignal): Promise<Response> {
    this.waiting += 1;
    const signals = signal ? [signal, this.end.signal] : [this.end.signal];
    try {
      const response = await fetch(url, { ...init, signal: AbortSignal.any(signals) });
      if (!response.ok) this.engine.fail(`${url} answered ${response.status}`);
      return response;
    } finally {
      this.waiting -= 1;
    }
  }
}
