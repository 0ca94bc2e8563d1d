import * as v from "valibot";

import { acceptPortalMessage, type ColorScheme } from "./portal-frame";

import type { FrameMessage, FrameWindow } from "@/platform/inline-frame";
import { read } from "@/shell/api/schema";
import { readJwtExpiryMs } from "@/shell/session/auth-redirect";
import type { SessionValue } from "@/shell/session/session-context";
import { createStore, type ReadableStore } from "@/shell/store";

export type PortalFrameState = {
  /** "closed" once the member's sign-in ends, here or in the portal; "failed" when the portal can't be given it. */
  phase: "open" | "failed" | "closed";
  visible: boolean;
  /** Another number means another frame: the page loads anew. */
  frame: number;
};

export type PortalFrameHost = ReadableStore<PortalFrameState> & {
  /** Answers the portal until the result is called. */
  open: () => () => void;
  setWindow: (window: FrameWindow | null) => void;
  receive: (message: FrameMessage, scheme: ColorScheme) => void;
  loaded: () => void;
  pageHidden: () => void;
  pageShown: () => void;
};

type Options = {
  portalOrigin: string;
  session: Pick<
    SessionValue,
    | "cookieSession"
    | "getAccessToken"
    | "refreshAccessToken"
    | "reloadUser"
    | "signOut"
    | "registerBeforeSignOut"
  >;
  /** Leads to another screen once there is nothing to show any more. */
  leave: () => void;
};

const portalMessage = v.variant("type", [
  v.object({ type: v.literal("tk:mini-app:ready"), nonce: v.string() }),
  v.object({ type: v.literal("tk:mini-app:logout") }),
  v.object({ type: v.literal("tk:cookie-portal:session-ended") }),
]);

/** A sign-in that ends sooner is renewed before the portal gets it. */
const LEAST_VALIDITY_MS = 60_000;

/** Hands the portal in the app's frame the member's sign-in, and takes the frame away when that ends. */
export function createPortalFrameHost({ portalOrigin, session, leave }: Options): PortalFrameHost {
  const state = createStore<PortalFrameState>({ phase: "open", visible: true, frame: 0 });
  const answered = new Set<string>();
  let live = false;
  let portal: FrameWindow | null = null;
  let newestCheck = 0;
  let checking = false;

  const change = (changes: Partial<PortalFrameState>) => state.set({ ...state.get(), ...changes });
  const isOpen = () => live && state.get().phase === "open";

  async function validToken(): Promise<string | null> {
    const token = session.getAccessToken();
    if (token !== null && (readJwtExpiryMs(token) ?? 0) >= Date.now() + LEAST_VALIDITY_MS) return token;
    // Without a connection the old one stays, and the portal may still take it.
    await session.refreshAccessToken();
    return session.getAccessToken();
  }

  async function answer(nonce: string, theme: ColorScheme): Promise<void> {
    if (answered.has(nonce)) return;
    answered.add(nonce);
    const accessToken = await validToken();
    if (!isOpen()) return;
    if (accessToken === null) return change({ phase: "failed" });
    const expiresAt = readJwtExpiryMs(accessToken);
    const reply = { type: "tk:mini-app:session", nonce, accessToken, expiresAt, theme };
    portal?.postMessage(reply, portalOrigin);
  }

  async function closeAfter(end: () => Promise<void>): Promise<void> {
    change({ phase: "closed" });
    await end().catch(() => undefined);
    if (live) leave();
  }

  /** The member may have signed out of the site in another window meanwhile. */
  async function checkSignIn(): Promise<void> {
    const check = ++newestCheck;
    checking = true;
    change({ visible: false });
    const signedIn = await session.reloadUser().then(
      () => true,
      () => false,
    );
    if (!isOpen() || check !== newestCheck) return;
    checking = false;
    change(signedIn ? { frame: state.get().frame + 1 } : { phase: "failed" });
  }

  return {
    get: state.get,
    subscribe: state.subscribe,
    open() {
      live = true;
      const unregister = session.registerBeforeSignOut(() => change({ phase: "closed" }));
      return () => {
        live = false;
        unregister();
      };
    },
    setWindow(window) {
      portal = window;
    },
    receive(message, scheme) {
      if (!isOpen() || !acceptPortalMessage(message, portalOrigin, portal)) return;
      const data = read(portalMessage, message.data);
      if (session.cookieSession) {
        if (data?.type === "tk:cookie-portal:session-ended") void closeAfter(session.reloadUser);
      } else if (data?.type === "tk:mini-app:logout") {
        void closeAfter(session.signOut);
      } else if (data?.type === "tk:mini-app:ready") {
        void answer(data.nonce, scheme);
      }
    },
    loaded() {
      if (!checking) change({ visible: true });
    },
    pageHidden() {
      if (session.cookieSession) change({ visible: false });
    },
    pageShown() {
      if (session.cookieSession && isOpen()) void checkSignIn();
    },
  };
}
