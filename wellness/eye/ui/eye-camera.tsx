/*
 * Ties one run of the camera preview to the loop. Once the preview is ready, a picture size is
 * settled first and only then does the loop get the means to take frames; a failure goes to the
 * loop with the same run number, by which it ignores a run that is over.
 */
import { useRef } from "react";
import { StyleSheet } from "react-native";

import type { EyeLoop } from "../eye-loop";
import { EYE_FRAME_QUALITY, EYE_FRAME_SIDE, eyeFrameDataUrl, pickEyeFrameSize } from "../eye-rules";

import { type CameraHandle, CameraPreview } from "@/platform/camera";
import { settleWithin } from "@/shell/settle-within";

/**
 * Far below the loop's own limit of 10 seconds for a start, so a slow list of sizes doesn't use it
 * up.
 */
const SIZES_LIMIT_MS = 2_000;

type Props = {
  loop: EyeLoop;
  run: number;
  pictureSize: string | null;
  /** Kept by the screen, so that the next start of the camera has it from the first. */
  onPictureSize: (size: string | null) => void;
};

/** One start of the camera. */
export function EyeCamera({ loop, run, pictureSize, onPictureSize }: Props) {
  const camera = useRef<CameraHandle>(null);

  const takeFrame = async () => {
    const options = { quality: EYE_FRAME_QUALITY, longestSide: EYE_FRAME_SIDE };
    // Without a mounted camera or a picture the result is null, which the loop counts as a missed
    // frame.
    const picture = await camera.current?.takePicture(options);
    return picture ? eyeFrameDataUrl(picture) : null;
  };
  const begin = async () => {
    if (camera.current && pictureSize === null) {
      const sizes = await settleWithin(camera.current.pictureSizes(), SIZES_LIMIT_MS);
      onPictureSize(pickEyeFrameSize(sizes?.ok ? sizes.value : []));
    }
    loop.cameraReady(run, takeFrame);
  };
  return (
    <CameraPreview
      ref={camera}
      pictureSize={pictureSize}
      onReady={() => void begin()}
      onFailure={() => loop.cameraFailed(run)}
      style={StyleSheet.absoluteFill}
    />
  );
}
