import { degradationFor, encodingChanged, groupScreenEncoding, groupVideoEncoding } from "../group-encodings";
import type { GroupCallCore } from "./group-call-core";
import type { PeerConnectionLink } from "./group-call-services";

import type { NetworkTransport } from "@/platform/calls-native";
import type { DegradationPreference, VideoEncoding } from "@/platform/webrtc-types";

type Fit = { encoding: VideoEncoding; degradation: DegradationPreference };

/** Fits the picture to the network and to the number of those who get it. The result takes the network's reports. */
export function fitVideoEncoding(core: GroupCallCore): (transport: NetworkTransport) => void {
  let transport: NetworkTransport | null = null;
  const fitted = new WeakMap<PeerConnectionLink, Fit>();

  core.react(() => {
    const peers = core.stay()?.peers.values() ?? [];
    const headCount = core.view.get().state.call?.participants.length ?? 0;
    const kind = core.outgoingVideo() === "screen" ? "screen" : "camera";
    const encodingOf = kind === "screen" ? groupScreenEncoding : groupVideoEncoding;
    const encoding = encodingOf(transport, headCount);
    const degradation = degradationFor(kind);
    for (const { link } of peers) {
      const inForce = fitted.get(link);
      const isSame = inForce?.degradation === degradation && !encodingChanged(inForce.encoding, encoding);
      if (isSame) continue;
      fitted.set(link, { encoding, degradation });
      void link.applyVideoEncoding(encoding, degradation);
    }
  });

  return (reported) => {
    transport = reported;
    core.refresh();
  };
}
