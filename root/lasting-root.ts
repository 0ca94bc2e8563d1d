import { useNavigationContainerRef } from "expo-router";
import { useEffect } from "react";

type Navigation = NonNullable<ReturnType<typeof useNavigationContainerRef>["current"]>;

/**
 * A browser that goes back to a page from before a reload makes the router build its whole state anew. The root keeps
 * its key then: with another one the providers would go too, and with them the music and the call under way.
 */
export function useLastingRoot(): void {
  const container = useNavigationContainerRef();
  useEffect(() => {
    if (container.current) return keepRoot(container.current);
  }, [container]);
}

function keepRoot(navigation: Navigation): () => void {
  const { resetRoot } = navigation;
  navigation.resetRoot = (state) => {
    if (!state || state.stale === false) return resetRoot(state);
    const [root] = state.routes;
    const [current] = navigation.getRootState().routes;
    if (!root || root.name !== current?.name) return resetRoot(state);
    resetRoot({ ...state, routes: [{ ...root, key: current.key }] });
  };
  return () => {
    navigation.resetRoot = resetRoot;
  };
}
