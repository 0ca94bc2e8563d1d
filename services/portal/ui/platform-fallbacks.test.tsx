/*
 * Opens links to the two fallback screens in a small router with real tabs, and checks that each
 * ends at the services with nothing left above them. It does so for a link that starts the app and
 * again for one pushed later.
 */
import { act } from "@testing-library/react-native";
import { router, Stack, Tabs } from "expo-router";
import { renderRouter } from "expo-router/testing-library";
import { Text } from "react-native";

import { PortalRouteFallback, WorkPlatformFallback } from "./platform-fallbacks";

jest.useFakeTimers();

/**
 * The anchor puts the tabs beneath a link that is opened first.
 */
const ROUTES = {
  _layout: { unstable_settings: { anchor: "(tabs)" }, default: () => <Stack /> },
  "(tabs)/_layout": () => <Tabs />,
  "(tabs)/index": () => <Text>Чаты</Text>,
  "(tabs)/services": () => <Text>Сервисы</Text>,
  "work/boards/[id]": WorkPlatformFallback,
  "portal/index": PortalRouteFallback,
};
const settle = () => act(() => jest.runOnlyPendingTimersAsync());

test.each(["/work/boards/7", "/portal?path=%2Fmarket"] as const)(
  "%s leads to the services, with one set of tabs",
  async (link) => {
    const { getPathname } = renderRouter(ROUTES, { initialUrl: link });
    await settle();
    expect(getPathname()).toBe("/services");
    // A fallback screen or second set of tabs left on the stack could be dismissed.
    expect(router.canDismiss()).toBe(false);

    act(() => router.navigate("/"));
    act(() => router.push(link));
    await settle();
    expect(getPathname()).toBe("/services");
    expect(router.canDismiss()).toBe(false);
  },
);
