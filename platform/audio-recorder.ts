import {
  AudioModule,
  requestRecordingPermissionsAsync,
  type AudioRecorder as PhoneRecorder,
  type RecordingOptions,
} from "expo-audio";

import { deleteFile } from "./files";

export type { RecordingOptions };

export type RecordedFile = { uri: string; mimeType: string };

export type RecordingReport = {
  /** False once the recording has ended by itself. */
  isRecording: boolean;
  durationMs: number;
  /** Loudness in dB, at most 0. */
  metering?: number;
};

/** One recording. Whoever prepared it must stop it: until then nobody else gets the microphone. */
export type AudioRecorder = {
  prepare(): Promise<void>;
  /** Ends by itself after the longest duration. */
  record(maxSeconds: number): void;
  report(): RecordingReport;
  /** Lets go of the microphone. Null when nothing usable was recorded. */
  stop(): Promise<RecordedFile | null>;
};

/** Whether the app may use the microphone; asks the member when that is still open. */
export async function requestMicrophone(): Promise<boolean> {
  return (await requestRecordingPermissionsAsync()).granted;
}

/** The system keeps every recorder that was ever made, so there is one for all recordings. */
let phoneRecorder: PhoneRecorder | null = null;
/** Settles when the recording before has let go of it. */
let free: Promise<void> = Promise.resolve();

export function createAudioRecorder(options: RecordingOptions): AudioRecorder {
  let prepared: PhoneRecorder | null = null;
  let stopped: Promise<RecordedFile | null> | null = null;
  let letGo = () => {};

  async function stopPhone(): Promise<RecordedFile | null> {
    try {
      if (!prepared) return null;
      // The phone tells more than the type says: a recording that broke off at once comes without its address.
      const outcome: unknown = await prepared.stop();
      const { uri } = prepared;
      if (!uri) return null;
      if (typeof outcome === "object" && outcome !== null && "url" in outcome) {
        return { uri, mimeType: "audio/mp4" };
      }
      await deleteFile(uri);
      return null;
    } finally {
      letGo();
    }
  }

  return {
    async prepare() {
      const before = free;
      free = new Promise((resolve) => (letGo = resolve));
      await before;
      phoneRecorder ??= new AudioModule.AudioRecorder({
        extension: options.extension,
        isMeteringEnabled: options.isMeteringEnabled,
      });
      await phoneRecorder.prepareToRecordAsync(options);
      prepared = phoneRecorder;
    },
    record(maxSeconds) {
      prepared?.record({ forDuration: maxSeconds });
      if (!prepared?.isRecording) throw new Error("The recorder did not start");
    },
    report() {
      if (!prepared || stopped) return { isRecording: false, durationMs: 0 };
      const { isRecording, canRecord, durationMillis, metering } = prepared.getStatus();
      // On the way to the background the system pauses the recorder, which is no end.
      return { isRecording: isRecording || canRecord, durationMs: durationMillis, metering };
    },
    stop: () => (stopped ??= stopPhone()),
  };
}
