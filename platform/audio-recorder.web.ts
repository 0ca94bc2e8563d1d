import type { AudioRecorder, RecordedFile, RecordingOptions } from "./audio-recorder";

/** The prompt is the browser's own and comes with the first use, so the microphone is opened for a moment. */
export async function requestMicrophone(): Promise<boolean> {
  try {
    closeStream(await navigator.mediaDevices.getUserMedia({ audio: true }));
    return true;
  } catch (error) {
    // A missing microphone is no refusal: the recording itself fails then.
    return !(error instanceof DOMException && error.name === "NotAllowedError");
  }
}

function closeStream(stream: MediaStream): void {
  for (const track of stream.getTracks()) track.stop();
}

type Session = { stream: MediaStream; recorder: MediaRecorder; meter: LoudnessMeter };

export function createAudioRecorder({ web, bitRate }: RecordingOptions): AudioRecorder {
  const chunks: Blob[] = [];
  let session: Session | null = null;
  let startedAt: number | null = null;
  let limit: ReturnType<typeof setTimeout> | undefined;
  let stopped: Promise<RecordedFile | null> | null = null;

  async function stopSession(): Promise<RecordedFile | null> {
    clearTimeout(limit);
    if (!session) return null;
    const { stream, recorder, meter } = session;
    if (recorder.state !== "inactive") {
      await new Promise((resolve) => {
        recorder.addEventListener("stop", resolve, { once: true });
        recorder.stop();
      });
    }
    closeStream(stream);
    meter.close();
    const mimeType = recorder.mimeType.split(";")[0] ?? "";
    const recording = new Blob(chunks, { type: mimeType });
    return recording.size > 0 ? { uri: URL.createObjectURL(recording), mimeType } : null;
  }

  return {
    async prepare() {
      const stream = await navigator.mediaDevices.getUserMedia({ audio: true });
      try {
        const mimeType = [web.mimeType, "audio/mp4"].find(
          (type) => type && MediaRecorder.isTypeSupported(type),
        );
        const recorder = new MediaRecorder(stream, { mimeType, audioBitsPerSecond: bitRate });
        recorder.addEventListener("dataavailable", ({ data }) => chunks.push(data));
        session = { stream, recorder, meter: createLoudnessMeter(stream) };
      } catch (error) {
        closeStream(stream);
        throw error;
      }
    },
    record(maxSeconds) {
      if (!session) throw new Error("The recorder is not prepared");
      session.recorder.start();
      startedAt = performance.now();
      limit = setTimeout(() => session?.recorder.stop(), maxSeconds * 1000);
    },
    report() {
      if (!session || startedAt === null || session.recorder.state !== "recording") {
        return { isRecording: false, durationMs: 0 };
      }
      return {
        isRecording: true,
        durationMs: performance.now() - startedAt,
        metering: session.meter.read(),
      };
    },
    stop: () => (stopped ??= stopSession()),
  };
}

type LoudnessMeter = { read(): number; close(): void };

function createLoudnessMeter(stream: MediaStream): LoudnessMeter {
  const context = new AudioContext();
  const analyser = context.createAnalyser();
  context.createMediaStreamSource(stream).connect(analyser);
  const samples = new Float32Array(analyser.fftSize);
  return {
    read() {
      analyser.getFloatTimeDomainData(samples);
      return 20 * Math.log10(samples.reduce((peak, sample) => Math.max(peak, Math.abs(sample)), 1e-8));
    },
    close: () => void context.close(),
  };
}
