import { createContext, use, useEffect, useLayoutEffect, useRef, type PropsWithChildren } from "react";
import { View, type ViewProps } from "react-native";

const FADE = { duration: 180, easing: "cubic-bezier(0.23, 1, 0.32, 1)" };

const AtStart = createContext({ current: false });

/** Fades in by the browser's own means: those of the phone would make each start longer. */
export function FadingView(props: ViewProps) {
  const atStart = use(AtStart);
  const view = useRef<View>(null);
  useLayoutEffect(() => {
    const element: unknown = view.current;
    if (atStart.current || !(element instanceof HTMLElement)) return;
    if (matchMedia("(prefers-reduced-motion: reduce)").matches) return;
    element.animate([{ opacity: 0 }, { opacity: 1 }], FADE);
  }, [atStart]);
  return <View {...props} ref={view} />;
}

export function StillAtStart({ children }: PropsWithChildren) {
  const atStart = useRef(true);
  useEffect(() => {
    atStart.current = false;
  }, []);
  return <AtStart value={atStart}>{children}</AtStart>;
}
