import type { InlineFrameProps, PageListeners } from "./inline-frame";

// The second half of a double click would select the whole page, and colour it.
const FRAME = { display: "block", flexGrow: 1, width: "100%", border: 0, userSelect: "none" } as const;

export function InlineFrame({ title, address, visible, onLoad, onWindow }: InlineFrameProps) {
  return (
    <iframe
      ref={(frame) => onWindow(frame?.contentWindow ?? null)}
      title={title}
      src={address}
      onLoad={onLoad}
      style={{ ...FRAME, visibility: visible ? "visible" : "hidden" }}
    />
  );
}

export function followPage({ onMessage, onHidden, onShown }: PageListeners): () => void {
  const listening = new AbortController();
  const { signal } = listening;
  window.addEventListener("message", onMessage, { signal });
  window.addEventListener("pagehide", onHidden, { signal });
  window.addEventListener("pageshow", onShown, { signal });
  window.addEventListener("focus", onShown, { signal });
  return () => listening.abort();
}

export function pageOrigin(): string {
  return window.location.origin;
}
