import { useEffect, useEffectEvent, useImperativeHandle, useRef, useState } from "react";
import { View } from "react-native";

import type { CameraPermission, CameraPreviewProps, ShotOptions } from "./camera";

/** Not every browser tells what it was allowed. */
let wasGranted = false;

export async function readCameraPermission(): Promise<CameraPermission> {
  if (!navigator.mediaDevices) return { granted: false, canAskAgain: false };
  try {
    const { state } = await navigator.permissions.query({ name: "camera" });
    return { granted: state === "granted", canAskAgain: state !== "denied" };
  } catch {
    return { granted: wasGranted, canAskAgain: true };
  }
}

export async function requestCameraPermission(): Promise<CameraPermission> {
  try {
    stop(await openCamera());
    wasGranted = true;
  } catch {
    wasGranted = false;
  }
  const permission = await readCameraPermission();
  return wasGranted ? { ...permission, granted: true } : permission;
}

/** A browser's camera has one size, that of its stream. */
export function CameraPreview({
  ref,
  torch = false,
  zoom = 0,
  onReady,
  onFailure,
  onBarcode,
  style,
}: CameraPreviewProps) {
  const video = useRef<HTMLVideoElement>(null);
  const [track, setTrack] = useState<MediaStreamTrack | null>(null);
  const fail = useEffectEvent(() => onFailure?.());

  useEffect(() => {
    let isOver = false;
    const opening = openCamera();
    opening.then(
      (stream) => {
        const [camera] = stream.getVideoTracks();
        if (isOver || !camera || !video.current) return;
        video.current.srcObject = stream;
        camera.onended = () => fail();
        setTrack(camera);
      },
      () => {
        if (!isOver) fail();
      },
    );
    return () => {
      isOver = true;
      opening.then(stop, () => undefined);
    };
  }, []);

  useEffect(() => {
    if (track) adjust(track, torch, zoom).catch(() => undefined);
  }, [track, torch, zoom]);

  const isReading = track !== null && onBarcode !== undefined;
  const read = useEffectEvent(async (isOver: () => boolean) => {
    const picture = video.current;
    if (!picture || picture.readyState < picture.HAVE_CURRENT_DATA) return;
    const { readBarcodes } = await import("./barcode-pictures");
    const readings = await readBarcodes(picture);
    for (const reading of readings) if (!isOver()) onBarcode?.(reading);
  });
  useEffect(() => {
    if (!isReading) return;
    let isOver = false;
    let timer: ReturnType<typeof setTimeout> | undefined;
    const readOn = async () => {
      const pause = await read(() => isOver).then(
        () => BETWEEN_READINGS_MS,
        () => AFTER_FAILURE_MS,
      );
      if (!isOver) timer = setTimeout(readOn, pause);
    };
    void readOn();
    return () => {
      isOver = true;
      clearTimeout(timer);
    };
  }, [isReading]);

  useImperativeHandle(ref, () => ({
    pictureSizes: async () =>
      video.current ? [`${video.current.videoWidth}x${video.current.videoHeight}`] : [],
    takePicture: async (options) => {
      await firstPicture(video.current);
      return drawPicture(video.current, options);
    },
  }));
  return (
    <View style={[{ overflow: "hidden" }, style]}>
      <video ref={video} autoPlay muted playsInline aria-hidden onPlaying={onReady} style={FILL} />
    </View>
  );
}

const FILL = { width: "100%", height: "100%", display: "block", objectFit: "cover" } as const;
const BETWEEN_READINGS_MS = 150;
/** What reads the codes is fetched at first use, and a weak connection may lose it. */
const AFTER_FAILURE_MS = 2000;

function openCamera(): Promise<MediaStream> {
  const video = { facingMode: "environment", width: { ideal: 1920 }, height: { ideal: 1080 } };
  return navigator.mediaDevices.getUserMedia({ video });
}

function stop(stream: MediaStream): void {
  for (const track of stream.getTracks()) track.stop();
}

/** What the cameras of some phones can do besides, as a browser names it. */
type Abilities = MediaTrackCapabilities & { torch?: boolean; zoom?: { min: number; max: number } };
type Adjustment = MediaTrackConstraintSet & { torch?: boolean; zoom?: number };

async function adjust(track: MediaStreamTrack, torch: boolean, zoom: number): Promise<void> {
  const can: Abilities = track.getCapabilities?.() ?? {};
  const wanted: Adjustment = {};
  if (can.torch) wanted.torch = torch;
  if (can.zoom) wanted.zoom = can.zoom.min + (can.zoom.max - can.zoom.min) * zoom;
  if (Object.keys(wanted).length > 0) await track.applyConstraints({ advanced: [wanted] });
}

const STARTING_MS = 5000;

/** A camera that was opened only just now takes a moment. */
function firstPicture(video: HTMLVideoElement | null): Promise<void> {
  return new Promise((resolve) => {
    if (!video || video.readyState >= video.HAVE_CURRENT_DATA) return resolve();
    video.addEventListener("loadeddata", () => resolve(), { once: true });
    setTimeout(resolve, STARTING_MS);
  });
}

function drawPicture(video: HTMLVideoElement | null, { quality, longestSide }: ShotOptions): string {
  if (!video || video.readyState < video.HAVE_CURRENT_DATA) throw new Error("The camera gave no picture");
  const { videoWidth, videoHeight } = video;
  const scale = Math.min(1, (longestSide ?? Infinity) / Math.max(videoWidth, videoHeight));
  const canvas = document.createElement("canvas");
  canvas.width = Math.round(videoWidth * scale);
  canvas.height = Math.round(videoHeight * scale);
  canvas.getContext("2d")?.drawImage(video, 0, 0, canvas.width, canvas.height);
  return canvas.toDataURL("image/jpeg", quality).replace(/^.*,/, "");
}
