import { addListener } from "@/shell/listeners";

/** The sources of sound that must not play over each other. */
export type AudioOwner = "media" | "voice" | "recording" | "ringtone";
type YieldHandler = (incoming: AudioOwner) => void;

const YIELDS_TO: Record<AudioOwner, readonly AudioOwner[]> = {
  media: ["voice", "recording", "ringtone"],
  voice: ["media", "recording", "ringtone"],
  recording: [],
  ringtone: [],
};

const handlers = new Map<AudioOwner, Set<YieldHandler>>();

export function yieldsTo(owner: AudioOwner, incoming: AudioOwner): boolean {
  return YIELDS_TO[owner].includes(incoming);
}

/** Called by a source just before it starts to sound: whoever gives way to it stops now. */
export function announceAudioStart(kind: AudioOwner): void {
  for (const [owner, ownHandlers] of handlers) {
    if (!yieldsTo(owner, kind)) continue;
    for (const handler of [...ownHandlers]) {
      try {
        handler(kind);
      } catch {
        // The others have to stop all the same.
      }
    }
  }
}

export function onYield(owner: AudioOwner, handler: YieldHandler): () => void {
  const ownHandlers = handlers.get(owner) ?? new Set();
  handlers.set(owner, ownHandlers);
  return addListener(ownHandlers, handler);
}
