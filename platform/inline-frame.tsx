import type { ReactNode } from "react";

/** The window of the page in a frame. */
export type FrameWindow = { postMessage: (message: unknown, targetOrigin: string) => void };

/** What some window has sent to the app's page. Whoever reads it checks where it comes from. */
export type FrameMessage = { origin: string; source: unknown; data: unknown };

export type InlineFrameProps = {
  title: string;
  address: string;
  /** A hidden frame keeps its place. */
  visible: boolean;
  onLoad: () => void;
  /** Hears of the frame's window, and null once it is gone. */
  onWindow: (window: FrameWindow | null) => void;
};

export type PageListeners = {
  onMessage: (message: FrameMessage) => void;
  onHidden: () => void;
  /** Also when the window takes the focus again. */
  onShown: () => void;
};

/** Another page inside the app's own. Only browsers have it: a phone draws nothing. */
export function InlineFrame(_props: InlineFrameProps): ReactNode {
  return null;
}

/** What happens to the app's page, until the result is called. */
export function followPage(_listeners: PageListeners): () => void {
  return () => undefined;
}

/** Where the app's page comes from; a phone's app comes from nowhere. */
export function pageOrigin(): string {
  return "";
}
