import type { StyleProp, ViewStyle } from "react-native";
import { MediaStream, RTCView } from "react-native-webrtc";

import type { CallMediaStream } from "./webrtc-types";

export type VideoViewProps = {
  stream: CallMediaStream;
  mirror?: boolean;
  /** The whole picture with bars around it, or one that fills the view and loses its edges. */
  fit?: "contain" | "cover";
  /** Lies above another picture. */
  onTop?: boolean;
  style?: StyleProp<ViewStyle>;
};

/** The stream's picture, silent. */
export function VideoView({ stream, mirror = false, fit = "cover", onTop = false, style }: VideoViewProps) {
  return (
    <RTCView
      streamURL={stream instanceof MediaStream ? stream.toURL() : undefined}
      mirror={mirror}
      objectFit={fit}
      zOrder={onTop ? 1 : 0}
      style={style}
    />
  );
}
