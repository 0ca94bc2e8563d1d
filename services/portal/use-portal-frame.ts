import { useEffect, useEffectEvent, useState } from "react";

import { leaveToServices } from "../back-to-services";
import { portalSource, type ColorScheme } from "./portal-frame";
import { createPortalFrameHost } from "./portal-frame-host";

import { followPage, pageOrigin, type FrameMessage } from "@/platform/inline-frame";
import { useConnectivity } from "@/shell/connectivity/use-connectivity";
import { useSession } from "@/shell/session/session-context";
import { useStore } from "@/shell/store";
import { useWhenInFront } from "@/shell/use-when-in-front";
import { appVariant } from "@/shell/variant/app-variant";

/** The frame around one page of the site. The screen is keyed by the page's path. */
export function usePortalFrame(path: string, scheme: ColorScheme) {
  const session = useSession();
  const whenInFront = useWhenInFront();
  const [portalOrigin] = useState(() => new URL(appVariant().webOrigin).origin);
  const [host] = useState(() =>
    createPortalFrameHost({ portalOrigin, session, leave: () => whenInFront(leaveToServices) }),
  );
  const { phase, visible, frame } = useStore(host);
  const address = portalSource(portalOrigin, pageOrigin(), path, session.cookieSession, scheme);
  const canShow = address !== null;

  const receive = useEffectEvent((message: FrameMessage) => host.receive(message, scheme));
  useEffect(() => {
    if (!canShow) return;
    const close = host.open();
    const unfollow = followPage({
      onMessage: (message) => receive(message),
      onHidden: host.pageHidden,
      onShown: host.pageShown,
    });
    return () => {
      unfollow();
      close();
    };
  }, [host, canShow]);

  // Without a connection the browser would put a page of its own into the frame, and leave it there.
  const offline = useConnectivity() === "offline";
  const [reachable, setReachable] = useState(!offline);
  if (!offline && !reachable) setReachable(true);

  return {
    /** Null when this page can't be shown, or not signed in. */
    address: phase === "failed" ? null : address,
    isClosed: phase === "closed",
    reachable,
    visible,
    /** A frame whose address changes would leave a step in the browser's history, so another takes its place. */
    key: `${frame} ${address}`,
    loaded: host.loaded,
    setWindow: host.setWindow,
  };
}
