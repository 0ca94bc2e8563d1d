import { Stack, usePathname } from "expo-router";
import { useRouteNode } from "expo-router/build/Route";
import { useEffect } from "react";
import { StyleSheet, View } from "react-native";
import { useSafeAreaInsets } from "react-native-safe-area-context";

import { BrowserOverlays } from "./browser-overlays";
import { CallOverlays } from "./call-overlays";
import { ConferenceReturn } from "./conference-return";
import { OfflineBannerFrame } from "./offline-banner-frame";
import { PushBridge } from "./push-bridge";
import { CALL_ROUTES, GUEST_ROUTES, memberRoutes, ONBOARDING_ROUTES } from "./routes";
import { screenBoundary } from "./screen-boundary";
import { StartupOfflineScreen } from "./startup-offline-screen";
import { useEarlyConversations } from "./use-early-conversations";
import { useStartup } from "./use-startup";
import { WorkInvitationReturn } from "./work-invitation-return";

import { useOnboardingGate } from "@/account/onboarding/onboarding-gate";
import { OnboardingGateProvider } from "@/account/onboarding/onboarding-gate-provider";
import { homeSectionsStore } from "@/chat/home-sections";
import { backArrow } from "@/platform/back-arrow";
import { useReducedMotion } from "@/platform/motion";
import { SystemBars } from "@/platform/system-bars";
import { quickPinsStore } from "@/services/quick-pins-store";
import { shouldShowOfflineBanner } from "@/shell/connectivity/connectivity";
import { noteUncovered } from "@/shell/second-press";
import { useSession } from "@/shell/session/session-context";
import { useStore } from "@/shell/store";
import { openOverlays } from "@/shell/ui/open-overlays";
import { PressGuard } from "@/shell/ui/press-guard";
import { fonts } from "@/shell/ui/theme";
import { useTheme } from "@/shell/ui/use-theme";

export function RootStack() {
  return (
    <OnboardingGateProvider>
      <StartupGate />
    </OnboardingGateProvider>
  );
}

function StartupGate() {
  const { scheme, colors } = useTheme();
  const { status } = useSession();
  const { view, connectivity, retrying, retry } = useStartup();
  useEarlyConversations();

  useEffect(() => {
    void quickPinsStore.load();
    void homeSectionsStore.load();
  }, []);

  if (view === "splash") return <View style={[styles.fill, { backgroundColor: colors.bg0 }]} />;
  if (view === "stalled") {
    return (
      <>
        <SystemBars scheme={scheme} />
        <StartupOfflineScreen connectivity={connectivity} retrying={retrying} onRetry={retry} />
      </>
    );
  }
  return (
    <OfflineBannerFrame visible={shouldShowOfflineBanner({ status, connectivity })}>
      <SystemBars scheme={scheme} />
      <PushBridge />
      <ConferenceReturn />
      <WorkInvitationReturn />
      <GuardedStack />
      <BackGuard />
      <BrowserOverlays />
      <CallOverlays />
    </OfflineBannerFrame>
  );
}

/** The room that an arrow has at most. */
const BACK_ARROW = 64;

/** The header's arrow is no control of ours: the second half of a double press would go back further. */
function BackGuard() {
  const { top } = useSafeAreaInsets();
  const onTop = `${usePathname()} ${useStore(openOverlays)}`;
  useEffect(noteUncovered, [onTop]);
  return (
    <View style={[styles.corner, { height: top + BACK_ARROW }]}>
      <PressGuard onTop={onTop} />
    </View>
  );
}

/** Pictures and shared screens want a phone that can be turned; all other screens stand upright. */
const CALL_SCREEN = {
  presentation: "fullScreenModal",
  gestureEnabled: false,
  animation: "fade",
  orientation: "default",
} as const;

/** A sheet over the screen before it, which shows above it. */
const SHEET_SCREEN = {
  presentation: "transparentModal",
  animation: "fade",
  contentStyle: { backgroundColor: "transparent" },
} as const;

const MEMBER_SCREENS: Record<string, object> = {
  "conference/[id]": SHEET_SCREEN,
};

function GuardedStack() {
  const { colors } = useTheme();
  const { status } = useSession();
  const onboarding = useOnboardingGate().visible;
  const { top } = useSafeAreaInsets();
  const routes = useRouteNode()?.children.map(({ route }) => route) ?? [];
  const memberScreens: typeof MEMBER_SCREENS = {
    ...MEMBER_SCREENS,
    "music/player": {
      presentation: "modal",
      animation: useReducedMotion() ? "fade" : "slide_from_bottom",
    },
  };
  return (
    <Stack
      screenLayout={screenBoundary}
      screenOptions={{
        orientation: "portrait_up",
        headerShown: false,
        // A phone's header clears the status bar by itself, also beneath the offline banner.
        unstable_nativeProps: { headerConfig: { disableTopInsetApplication: top === 0 } },
        contentStyle: { backgroundColor: colors.bg0 },
        headerStyle: { backgroundColor: colors.bg0 },
        headerShadowVisible: false,
        headerBackButtonDisplayMode: "minimal",
        headerLeft: backArrow,
        headerTintColor: colors.text0,
        headerTitleStyle: { fontFamily: fonts.bodyBold, fontSize: 17 },
      }}
    >
      <Stack.Protected guard={status === "guest"}>
        {GUEST_ROUTES.map((name) => (
          <Stack.Screen key={name} name={name} />
        ))}
      </Stack.Protected>
      <Stack.Protected guard={onboarding}>
        {ONBOARDING_ROUTES.map((name) => (
          <Stack.Screen key={name} name={name} />
        ))}
      </Stack.Protected>
      <Stack.Protected guard={status === "signed" && !onboarding}>
        {memberRoutes(routes).map((name) => (
          <Stack.Screen key={name} name={name} options={memberScreens[name]} />
        ))}
      </Stack.Protected>
      <Stack.Protected guard={status === "signed"}>
        {CALL_ROUTES.map((name) => (
          <Stack.Screen key={name} name={name} options={CALL_SCREEN} />
        ))}
      </Stack.Protected>
    </Stack>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  corner: { position: "absolute", top: 0, left: 0, width: BACK_ARROW, pointerEvents: "box-none" },
});
