import { silent, silentLater } from "./native-module";

type Call = { callId: string; callerName: string; kind: string };

/** What the phone shows of calls outside the app. */
export class CallInterface {
  readonly ringing: Call[] = [];

  readonly native = {
    showIncomingCall: async (call: Call) => void this.ringing.push(call),
    endCall: async (callId: string) => this.end([callId]),
    endConnections: (callIds: string[]) => this.end(callIds),
    listConnections: () => this.ringing.map(({ callId }) => ({ callId, state: "ringing", ageMs: 0 })),
    callConflictState: () => ({ systemBusy: false, hasOwnCall: false, ownCalls: [] }),
    getLaunchCall: () => null,
    canUseFullScreenIntent: () => true,
    ringer: () => "aloud",
    ...silentLater("placeOutgoingCall", "startOngoingCall"),
    ...silent("ensureCallChannel", "openFullScreenIntentSettings", "setCallScreenActive", "setPipEligible"),
    ...silent("startGroupCallKeepAlive", "stopGroupCallKeepAlive", "stayAwake"),
  };

  private end(callIds: string[]): void {
    for (const callId of callIds) {
      const index = this.ringing.findIndex((call) => call.callId === callId);
      if (index >= 0) this.ringing.splice(index, 1);
    }
  }
}

/** The app's own Kotlin, in `modules/`. */
export function ownModules(calls: CallInterface) {
  return {
    TalinkoraCalls: calls.native,
    TalinkoraFileHash: { sha256File: async () => "", cancel: () => undefined },
    TalinkoraInstaller: silentLater("open"),
    TalinkoraSpeech: { ...silentLater("start", "speak", "stop"), languages: async () => ["ru-RU"] },
  };
}
