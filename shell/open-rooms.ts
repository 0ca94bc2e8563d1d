import { useNavigation } from "expo-router";
import { StackActions } from "expo-router/react-navigation";
import { useEffect, useEffectEvent } from "react";

type OpenRoom = { id: string; comeBack: () => void; isInUse: () => boolean };

/** The last one is on top. */
let open: readonly OpenRoom[] = [];

/** For the room's screen, which tells whether the member is writing there. */
export function useReturnToRoom(id: string, isInUse: () => boolean): void {
  const navigation = useNavigation();
  const isInUseNow = useEffectEvent(isInUse);
  useEffect(() => {
    const comeBack = () =>
      navigation.dispatch({
        ...StackActions.popTo("chat/[id]", { id }),
        // The screen in front may belong to another conversation.
        target: navigation.getState()?.key,
      });
    const room = { id, comeBack, isInUse: () => isInUseNow() };
    open = [...open, room];
    return () => {
      open = open.filter((other) => other !== room);
    };
  }, [navigation, id]);
}

/**
 * Closes what lies above the room, unless the member is writing in another one there. Tells whether it did: otherwise
 * the room may open once more on top, with the same message being written.
 */
export function returnToRoom(id: string | undefined): boolean {
  const index = open.findLastIndex((room) => room.id === id);
  if (index === -1 || open.slice(index + 1).some(({ isInUse }) => isInUse())) return false;
  open[index]?.comeBack();
  return true;
}
