/*
 * Stacks the mini player on top of the standard tab bar, which gets the navigator's props
 * unchanged.
 */
import { BottomTabBar, type BottomTabBarProps } from "expo-router/js-tabs";
import { View } from "react-native";

import { MiniPlayer } from "./mini-player";

/** The tab bar below what plays. */
export function MediaTabBar(props: BottomTabBarProps) {
  return (
    <View>
      <MiniPlayer />
      <BottomTabBar {...props} />
    </View>
  );
}
