import { BackHandler } from "react-native";

/** The phone's own way back. The latest listener is asked first; true keeps the press from everything else. */
export function onBackPress(listener: () => boolean): () => void {
  const subscription = BackHandler.addEventListener("hardwareBackPress", listener);
  return () => subscription.remove();
}
