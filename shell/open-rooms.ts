import { useNavigation, useRoute } from "expo-router";
import { StackActions } from "expo-router/react-navigation";
import { useEffect } from "react";

import { isWorkUnfinished } from "./unfinished-work";

type OpenRoom = { id: string; screensAbove: () => string[]; comeBack: () => void };

/** The last one is on top. */
let open: readonly OpenRoom[] = [];

/** For the room's screen. */
export function useReturnToRoom(id: string): void {
  const navigation = useNavigation();
  const { key } = useRoute();
  useEffect(() => {
    const room: OpenRoom = {
      id,
      screensAbove() {
        const screens = navigation.getState()?.routes.map((route) => route.key) ?? [];
        return screens.slice(screens.indexOf(key) + 1);
      },
      comeBack: () =>
        navigation.dispatch({
          ...StackActions.popTo("chat/[id]", { id }),
          // The screen in front may belong to another conversation.
          target: navigation.getState()?.key,
        }),
    };
    open = [...open, room];
    return () => {
      open = open.filter((other) => other !== room);
    };
  }, [navigation, id, key]);
}

/**
 * Closes what lies above the room, unless the member is writing something there. Tells whether it did: otherwise the
 * room may open once more on top, with the same message being written.
 */
export function returnToRoom(id: string | undefined): boolean {
  const room = open.findLast((other) => other.id === id);
  const above = room?.screensAbove() ?? [];
  if (!room || isWorkUnfinished(({ key }) => above.includes(key))) return false;
  room.comeBack();
  return true;
}
