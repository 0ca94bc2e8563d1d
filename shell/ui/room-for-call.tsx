import { useEffect } from "react";
import { View } from "react-native";

import { createStore, useStore } from "@/shell/store";

/** How much of a screen's upper edge the way back into a call covers, for as long as the call may last. */
const covered = createStore(0);

export function useRoomForCall(): number {
  return useStore(covered);
}

/** Above what a member would miss beneath it. */
export function RoomForCall() {
  const height = useRoomForCall();
  return height === 0 ? null : <View style={{ height }} />;
}

/** For the one that covers it. */
export function useRoomTaken(): (height: number) => void {
  useEffect(() => () => covered.set(0), []);
  return covered.set;
}
