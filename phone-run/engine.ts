import { isNativeError } from "node:util/types";
import { createContext, runInContext, type Script } from "node:vm";

type Work = (...values: unknown[]) => unknown;
type Callable = Readonly<Record<string, Work>>;

/** An error that the app has caught is a warning, and nobody would see it on a phone. */
const LEVEL_OF_WARNINGS = 2;
const FRAME_MS = 16;

/** JavaScript as the phone's app finds it: globals of its own, timers, and a door for calls from the native side. */
export class Engine {
  readonly globals: Record<string, unknown>;
  /** What went wrong in the app, and what it asked of the native side in vain. */
  readonly failures: string[] = [];
  private readonly context = createContext();
  private readonly parse: (text: string) => unknown = runInContext("JSON.parse", this.context);
  private readonly OwnBytes: typeof Uint8Array = runInContext("Uint8Array", this.context);
  private readonly OwnError: typeof Error = runInContext("Error", this.context);
  private readonly callables = new Map<string, () => Callable>();
  private isOver = false;

  constructor() {
    this.globals = runInContext("globalThis", this.context);
    Object.assign(this.globals, this.phoneGlobals(), { global: this.globals });
    takeForErrors(this.OwnError);
  }

  run(code: Script): void {
    this.attempt(() => code.runInContext(this.context));
  }

  /** What the native side hands over, as an object of the app's own world: some libraries look at its prototype. */
  own(value: unknown): unknown {
    return value === undefined ? undefined : this.parse(JSON.stringify(value));
  }

  ownBytes(content: ArrayBuffer | Uint8Array): Uint8Array {
    return new this.OwnBytes(new Uint8Array(content));
  }

  /** The native side calls the app. */
  call(module: string, method: string, ...values: unknown[]): void {
    const callable = this.callables.get(module)?.();
    if (!callable) throw new Error(`The app offers no ${module}`);
    this.attempt(() => callable[method]?.(...values.map((value) => this.own(value))));
  }

  emit(event: string, payload?: unknown): void {
    this.call("RCTDeviceEventEmitter", "emit", event, payload);
  }

  attempt(work: () => unknown): void {
    if (this.isOver) return;
    try {
      work();
    } catch (error) {
      this.fail(error);
    }
  }

  fail(error: unknown): void {
    this.failures.push(String(isNativeError(error) ? error.stack : error));
  }

  stop(): void {
    this.isOver = true;
  }

  private phoneGlobals() {
    const later =
      (start: typeof setInterval) =>
      (work: Work, delay?: number, ...values: unknown[]) =>
        // One that is left over keeps no test from ending.
        Number(start(() => this.attempt(() => work(...values)), delay).unref());
    return {
      ...{ TextEncoder, atob, btoa },
      HermesInternal: {
        hasPromise: () => true,
        enablePromiseRejectionTracker: () => undefined,
        getRuntimeProperties: () => ({}),
      },
      nativePerformanceNow: () => performance.now(),
      nativeLoggingHook: (text: string, level: number) => {
        if (level >= LEVEL_OF_WARNINGS) this.fail(text);
      },
      setTimeout: later(setTimeout),
      setInterval: later(setInterval),
      requestAnimationFrame: (draw: Work) => later(setTimeout)(() => draw(performance.now()), FRAME_MS),
      clearTimeout,
      clearInterval,
      cancelAnimationFrame: clearTimeout,
      RN$Bridgeless: true,
      RN$isRuntimeReady: () => true,
      RN$hasHandledFatalException: () => false,
      RN$inExceptionHandler: () => false,
      RN$notifyOfFatalException: () => undefined,
      RN$registerExceptionListener: () => undefined,
      RN$handleException: (error: unknown) => {
        this.fail(error);
        return true;
      },
      RN$registerCallableModule: (name: string, open: () => Callable) => this.callables.set(name, open),
    };
  }
}

/** The errors of the stand-ins count as the app's own. */
function takeForErrors(OwnError: typeof Error): void {
  Object.defineProperty(OwnError, Symbol.hasInstance, {
    value(this: object, value: unknown) {
      return this === OwnError
        ? isNativeError(value)
        : Function.prototype[Symbol.hasInstance].call(this, value);
    },
  });
}
