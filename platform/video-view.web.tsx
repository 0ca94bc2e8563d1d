/*
 * Shows a stream in a muted video element that fills its clipped box, turned left to right when
 * mirrored.
 */
import { useEffect, useRef } from "react";
import { View } from "react-native";

import type { VideoViewProps } from "./video-view";

const FILL = { width: "100%", height: "100%", display: "block" } as const;

export function VideoView({ stream, mirror = false, fit = "cover", style }: VideoViewProps) {
  const video = useRef<HTMLVideoElement>(null);
  useEffect(() => {
    // A stream can't be given as an attribute in the markup, so it is set on the element, and
    // again whenever another stream comes.
    if (video.current && stream instanceof MediaStream) video.current.srcObject = stream;
  }, [stream]);
  return (
    <View style={[{ overflow: "hidden" }, style]}>
      <video
        ref={video}
        autoPlay
        muted
        playsInline
        aria-hidden
        style={{ ...FILL, objectFit: fit, transform: mirror ? "scaleX(-1)" : undefined }}
      />
    </View>
  );
}
