import { useNavigation } from "expo-router";
import { StackActions } from "expo-router/react-navigation";
import { useEffect } from "react";

/** The rooms that are open, each with the way back to it. */
const open = new Map<string, () => void>();

/** For the room's screen. */
export function useReturnToRoom(id: string): void {
  const navigation = useNavigation();
  useEffect(() => {
    const comeBack = () =>
      navigation.dispatch({
        ...StackActions.popTo("chat/[id]", { id }),
        // The screen in front may belong to another conversation.
        target: navigation.getState()?.key,
      });
    open.set(id, comeBack);
    return () => {
      if (open.get(id) === comeBack) open.delete(id);
    };
  }, [navigation, id]);
}

/**
 * Closes what lies above the room, with what the member was writing there. Tells whether it is open at all: a second
 * one on top would be empty.
 */
export function returnToRoom(id: string | undefined): boolean {
  const comeBack = id === undefined ? undefined : open.get(id);
  comeBack?.();
  return comeBack !== undefined;
}
