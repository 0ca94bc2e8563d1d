import { NavigationRouteContext } from "expo-router/react-navigation";
import { use, useEffect, useEffectEvent } from "react";

import { MAIN_TABS } from "./main-tabs";

type Work = { screen: { key: string; name: string } | undefined; isUnfinished: () => boolean };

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

/** Whether one of these screens, given by their routes' keys, can't be closed without a loss. */
export function isWorkUnfinishedIn(screens: readonly string[]): boolean {
  return [...works].some(({ screen, isUnfinished }) => screens.includes(screen?.key ?? "") && isUnfinished());
}

/** The same of any screen that lies above the tabs. */
export function isWorkUnfinishedAboveTabs(): boolean {
  return [...works].some(
    ({ screen, isUnfinished }) => MAIN_TABS.every(({ name }) => name !== screen?.name) && isUnfinished(),
  );
}
