import type { BottomTabBarButtonProps } from "expo-router/js-tabs";
import { PlatformPressable } from "expo-router/react-navigation";

import { useCountedPress } from "./press-area";

export function TabButton(props: BottomTabBarButtonProps) {
  return <PlatformPressable {...props} onPress={useCountedPress(props)} />;
}
