import { Camera, type BarcodeType, type CameraCapturedPicture, CameraView } from "expo-camera";
import { ImageManipulator, SaveFormat } from "expo-image-manipulator";
import { type Ref, useEffect, useEffectEvent, useImperativeHandle, useRef, useState } from "react";
import type { StyleProp, ViewStyle } from "react-native";

import { deleteFile } from "./files";

export type CameraPermission = { granted: boolean; canAskAgain: boolean };

/** The kinds of code that are printed on goods. */
const BARCODE_KINDS = ["ean13", "ean8", "upc_a", "upc_e", "itf14", "code128"] as const;
export type BarcodeKind = (typeof BARCODE_KINDS)[number];
export type BarcodeReading = { kind: BarcodeKind; text: string };

export type ShotOptions = {
  /** Of the JPEG, from 0 to 1. */
  quality: number;
  /** A larger picture comes scaled down to this many pixels. */
  longestSide?: number;
};

export type CameraHandle = {
  /** What `pictureSize` may be: "1920x1080". */
  pictureSizes: () => Promise<string[]>;
  /**
   * The picture of this moment, a JPEG as Base64 text; nothing of it stays on the phone. Fails when the camera gives
   * none within a few seconds.
   */
  takePicture: (options: ShotOptions) => Promise<string>;
};

export type CameraPreviewProps = {
  ref?: Ref<CameraHandle>;
  /** One of the camera's own sizes. Another one starts the camera anew, and it tells once more that it is ready. */
  pictureSize?: string | null;
  torch?: boolean;
  /** From 0, none, to 1, all that the camera has. */
  zoom?: number;
  /** The camera runs. It may say so several times. */
  onReady?: () => void;
  /** The camera didn't start, or was taken away. */
  onFailure?: () => void;
  /** Each code in view, again and again for as long as it is there. Only who asks for them has them read. */
  onBarcode?: (reading: BarcodeReading) => void;
  style?: StyleProp<ViewStyle>;
};

export async function readCameraPermission(): Promise<CameraPermission> {
  return Camera.getCameraPermissionsAsync();
}

export async function requestCameraPermission(): Promise<CameraPermission> {
  return Camera.requestCameraPermissionsAsync();
}

/** The picture of the camera at the phone's back, for as long as it is drawn. */
export function CameraPreview({
  ref,
  pictureSize,
  torch = false,
  zoom = 0,
  onReady,
  onFailure,
  onBarcode,
  style,
}: CameraPreviewProps) {
  const view = useRef<CameraView>(null);
  const hasTurn = useTurn();
  const stopWaiting = useStartLimit(onFailure);
  const start = useStart(pictureSize);
  useImperativeHandle(ref, () => ({
    pictureSizes: async () => usableSizes((await view.current?.getAvailablePictureSizesAsync()) ?? []),
    takePicture: (options) => withinLimit(start.over().then(() => takePicture(view.current, options))),
  }));
  if (!hasTurn) return null;
  return (
    <CameraView
      ref={view}
      style={style}
      facing="back"
      animateShutter={false}
      enableTorch={torch}
      zoom={shareOfZoom(zoom)}
      pictureSize={pictureSize ?? undefined}
      barcodeScannerSettings={SCANNER}
      onCameraReady={() => {
        stopWaiting();
        start.end();
        onReady?.();
      }}
      onMountError={onFailure}
      onBarcodeScanned={
        onBarcode && (({ type, data }) => isProductCode(type) && onBarcode({ kind: type, text: data }))
      }
    />
  );
}

/** Those that are drawn or wait for it, the eldest first. */
const previews: (() => void)[] = [];

/** A preview that goes switches off whatever camera runs by then, so the next one begins only after it has gone. */
function useTurn(): boolean {
  const [hasTurn, setHasTurn] = useState(false);
  useEffect(() => {
    const begin = () => setHasTurn(true);
    previews.push(begin);
    previews[0]?.();
    return () => {
      previews.splice(previews.indexOf(begin), 1);
      previews[0]?.();
    };
  }, []);
  return hasTurn;
}

const START_LIMIT_MS = 10_000;

/** A camera that another app holds doesn't tell: it never starts. The result is called when it has. */
function useStartLimit(onFailure: (() => void) | undefined): () => void {
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const fail = useEffectEvent(() => onFailure?.());
  useEffect(() => {
    timer.current = setTimeout(() => fail(), START_LIMIT_MS);
    return () => clearTimeout(timer.current);
  }, []);
  return () => clearTimeout(timer.current);
}

const LONGEST_START_MS = 4000;

/**
 * A camera that is only just starting answers nothing, so a picture waits for it. It starts anew for another size,
 * and some phones may not tell that it has: after a while the picture is tried all the same.
 */
function useStart(pictureSize: string | null | undefined) {
  const size = pictureSize ?? "";
  const runsWith = useRef<string | null>(null);
  const waiting = useRef(new Set<() => void>());
  return {
    end: () => {
      runsWith.current = size;
      for (const goOn of waiting.current) goOn();
      waiting.current.clear();
    },
    over: () =>
      new Promise<void>((resolve) => {
        if (runsWith.current === size) return resolve();
        const timer = setTimeout(resolve, LONGEST_START_MS);
        waiting.current.add(() => {
          clearTimeout(timer);
          resolve();
        });
      }),
  };
}

/**
 * The phone takes a share of its largest zoom, so that a quarter of a fourfold one is none at all. How far its camera
 * goes it doesn't tell; most go about eightfold.
 */
function shareOfZoom(zoom: number): number {
  return zoom === 0 ? 0 : zoom + (1 - zoom) / 8;
}

const SCANNER: { barcodeTypes: BarcodeType[] } = { barcodeTypes: [...BARCODE_KINDS] };

function isProductCode(type: string): type is BarcodeKind {
  return BARCODE_KINDS.some((kind) => kind === type);
}

/** For a size of another shape the phone takes the next smaller one of 4 to 3, which may be far smaller. */
function usableSizes(sizes: string[]): string[] {
  const usual = sizes.filter((size) => {
    const [width = 0, height = 0] = size.split("x").map(Number);
    return width * 3 === height * 4;
  });
  return usual.length > 0 ? usual : sizes;
}

/** A camera that goes off while it takes a picture never says what became of it. */
const SHOT_LIMIT_MS = 8000;

async function withinLimit<T>(work: Promise<T>): Promise<T> {
  let timer: ReturnType<typeof setTimeout> | undefined;
  const limit = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(new Error("The camera gave no picture in time")), SHOT_LIMIT_MS);
  });
  try {
    return await Promise.race([work, limit]);
  } finally {
    clearTimeout(timer);
  }
}

async function takePicture(view: CameraView | null, { quality, longestSide }: ShotOptions): Promise<string> {
  const shot: CameraCapturedPicture | undefined = await view?.takePictureAsync({
    quality,
    base64: true,
    imageType: "jpg",
    shutterSound: false,
  });
  if (!shot) throw new Error("The camera is off");
  try {
    const side = Math.max(shot.width, shot.height);
    const isTooLarge = longestSide !== undefined && side > longestSide;
    const base64 = isTooLarge ? await scaledDown(shot, longestSide / side, quality) : shot.base64;
    if (!base64) throw new Error("The camera gave no picture");
    return base64;
  } finally {
    await deleteFile(shot.uri).catch(() => undefined);
  }
}

async function scaledDown(shot: CameraCapturedPicture, scale: number, quality: number) {
  const context = ImageManipulator.manipulate(shot.uri).resize({ width: Math.round(shot.width * scale) });
  const picture = await context.renderAsync();
  try {
    const saved = await picture.saveAsync({ format: SaveFormat.JPEG, compress: quality, base64: true });
    await deleteFile(saved.uri).catch(() => undefined);
    return saved.base64;
  } finally {
    context.release();
    picture.release();
  }
}
