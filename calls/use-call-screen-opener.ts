import { router, useNavigationContainerRef, type Href } from "expo-router";

/** Opens the screen of a call, unless it is open. The call may be there before the app's first screen. */
export function useCallScreenOpener(): (screen: Href) => void {
  const navigation = useNavigationContainerRef();
  return (screen) => {
    const open = () => router.navigate(screen);
    if (navigation.isReady()) open();
    else navigation.addListener("ready", open);
  };
}
