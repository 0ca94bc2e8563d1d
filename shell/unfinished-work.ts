import { NavigationRouteContext } from "expo-router/react-navigation";
import { use, useEffect, useEffectEvent } from "react";

/** Its route's own key, and the name of its file in `app/`. */
type Screen = { key: string; name: string };
type Work = { screen: Screen | undefined; isUnfinished: () => boolean };

const works = new Set<Work>();

/** For what would be lost with its screen, such as a text that the member is writing. */
export function useUnfinishedWork(isUnfinished: () => boolean): void {
  const screen = use(NavigationRouteContext);
  const isUnfinishedNow = useEffectEvent(isUnfinished);
  useEffect(() => {
    const work = { screen, isUnfinished: () => isUnfinishedNow() };
    works.add(work);
    return () => void works.delete(work);
  }, [screen]);
}

/** Whether one of the screens that are meant can't be closed without a loss. */
export function isWorkUnfinished(isMeant: (screen: Screen) => boolean): boolean {
  return [...works].some(({ screen, isUnfinished }) => screen && isMeant(screen) && isUnfinished());
}
