import { Tabs } from "expo-router";
import { useEffect } from "react";
import { StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { screenBoundary } from "./screen-boundary";

import { useHomeSectionsLoaded } from "@/chat/home-sections";
import { MediaTabBar } from "@/media/ui/media-tab-bar";
import { loadScreensAhead } from "@/platform/screen-code";
import { useQuickPins, useQuickPinsLoaded } from "@/services/quick-pins-store";
import { QuickBar } from "@/services/ui/quick-bar";
import { MAIN_TABS, TAB_BAR_HEIGHT_DP } from "@/shell/main-tabs";
import { QuickBarSlot } from "@/shell/ui/screen-top-inset";
import { TabButton } from "@/shell/ui/tab-button";
import { TabIcon } from "@/shell/ui/tab-icon";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

export function TabsLayout() {
  const { colors } = useTheme();
  const { bottom } = useSafeAreaInsets();
  const pinsLoaded = useQuickPinsLoaded();
  const sectionsLoaded = useHomeSectionsLoaded();
  const barShown = useQuickPins().length > 0;
  useEffect(loadScreensAhead, []);
  const column = [styles.column, { backgroundColor: colors.bg0 }];

  if (!pinsLoaded || !sectionsLoaded) return <View style={column} />;
  return (
    <QuickBarSlot value={barShown}>
      <View style={column}>
        <QuickBar />
        <Tabs
          screenLayout={screenBoundary}
          tabBar={(props) => <MediaTabBar {...props} />}
          screenOptions={{
            headerShown: false,
            tabBarButton: (props) => <TabButton {...props} />,
            sceneStyle: { backgroundColor: colors.bg0 },
            tabBarActiveTintColor: colors.text0,
            tabBarInactiveTintColor: colors.text2,
            tabBarLabelStyle: styles.label,
            // Five grown labels would be cut off on every side.
            tabBarAllowFontScaling: false,
            tabBarStyle: {
              height: TAB_BAR_HEIGHT_DP + bottom,
              paddingTop: 6,
              backgroundColor: colors.bg0,
              borderTopColor: colors.glassBorder,
              elevation: 0,
              boxShadow: "none",
            },
          }}
        >
          {MAIN_TABS.map(({ name, title, icon }) => (
            <Tabs.Screen
              key={name}
              name={name}
              options={{
                title,
                tabBarIcon: ({ focused }) => (
                  <TabIcon name={icon} color={focused ? colors.magenta : colors.text2} />
                ),
              }}
            />
          ))}
        </Tabs>
      </View>
    </QuickBarSlot>
  );
}

const styles = StyleSheet.create({
  column: { flex: 1 },
  label: { fontFamily: fonts.bodySemiBold, fontSize: 11 },
});
