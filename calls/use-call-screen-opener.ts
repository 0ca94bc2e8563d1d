import { router, useNavigationContainerRef, type Href } from "expo-router";

/** Opens the screen of a call, which may be there before the app's first screen. */
export function useCallScreenOpener(): (screen: Href) => void {
  const navigation = useNavigationContainerRef();
  return (screen) => {
    const open = () => router.push(screen);
    if (navigation.isReady()) open();
    else navigation.addListener("ready", open);
  };
}
