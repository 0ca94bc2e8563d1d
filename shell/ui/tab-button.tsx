import type { BottomTabBarButtonProps } from "expo-router/js-tabs";
import { PlatformPressable } from "expo-router/react-navigation";

import { useCounted } from "./press-area";

export function TabButton(props: BottomTabBarButtonProps) {
  const counted = useCounted(props);
  return <PlatformPressable {...props} onPress={counted(props.onPress)} />;
}
