import type { CallConflictState, LaunchCall, NativeCallConnection } from "@/platform/calls-native";

type Call = { callId: string; callerName: string; kind: string; avatarUrl?: string | null };
type Listener = (event: object) => void;

/**
 * Stands in for the native module "TalinkoraCalls" in tests, and for the member's fingers outside the app. It tells
 * a listening app of a press, keeps an answer for one that still has to start, and starts a task for anything else.
 */
export class FakeNativeCalls {
  readonly held = new Map<string, { call: Call; state: string }>();
  /** The phone is in a call of another app. */
  systemBusy = false;
  /** The app lies above the lock screen, and only a call of its own may be seen there. */
  isBehindCurtain = false;
  isLocked = false;
  private launchCall: Call | null = null;
  private readonly listeners = new Map<string, Set<Listener>>();

  constructor(private readonly startTask: (name: string, payload: object) => void) {}

  get ringing(): string[] {
    return [...this.held.values()]
      .filter(({ state }) => state === "ringing")
      .map(({ call }) => call.callerName);
  }

  pressAnswer(callId: string): void {
    const ringing = this.held.get(callId);
    if (ringing?.state !== "ringing") throw new Error("nothing rings");
    ringing.state = "answered";
    this.isBehindCurtain = this.isLocked;
    if (!this.tell("answer", { callId })) this.launchCall = ringing.call;
  }

  pressDecline(callId: string): void {
    this.held.delete(callId);
    if (!this.tell("decline", { callId })) this.startTask("TalinkoraCallDecline", { callId });
  }

  private tell(name: string, event: object): boolean {
    const listeners = [...(this.listeners.get(name) ?? [])];
    for (const listener of listeners) listener(event);
    return listeners.length > 0;
  }

  private connections(): NativeCallConnection[] {
    return [...this.held].map(([callId, { state }]) => ({ callId, state, ageMs: 1000 }));
  }

  // What JavaScript calls.
  addListener(name: string, listener: Listener) {
    const listeners = this.listeners.get(name) ?? new Set();
    this.listeners.set(name, listeners.add(listener));
    return { remove: () => listeners.delete(listener) };
  }
  async showIncomingCall(call: Call): Promise<void> {
    this.held.set(call.callId, { call, state: "ringing" });
  }
  async placeOutgoingCall(call: Call): Promise<void> {
    this.held.set(call.callId, { call, state: "dialing" });
  }
  async startOngoingCall(call: Call): Promise<void> {
    this.held.set(call.callId, { call, state: "active" });
  }
  async endCall(callId: string): Promise<void> {
    this.held.delete(callId);
  }
  endConnections(callIds: readonly string[]): void {
    for (const callId of callIds) this.held.delete(callId);
  }
  listConnections(): NativeCallConnection[] {
    return this.connections();
  }
  callConflictState(callId: string): CallConflictState {
    const ownCalls = this.connections().filter((connection) => connection.callId !== callId);
    return { systemBusy: this.systemBusy, ownCalls, hasOwnCall: ownCalls.length > 0 };
  }
  getLaunchCall(): LaunchCall | null {
    const answered = this.launchCall;
    this.launchCall = null;
    const ringing = [...this.held.values()].find(({ state }) => state === "ringing")?.call;
    if (answered) return { ...answered, action: "answer" };
    return ringing ? { ...ringing, action: "show" } : null;
  }
  setCallScreenActive(shown: boolean): void {
    if (shown) this.isBehindCurtain = false;
  }
  setPipEligible(): void {}
}
