import { router, usePathname } from "expo-router";
import type { ReactElement } from "react";

import { useOnboardingGate } from "@/account/onboarding/onboarding-gate";
import { useStartPath } from "@/account/onboarding/start-path";
import { ErrorBoundary } from "@/shell/ui/error-boundary";
import { NoticeScreen } from "@/shell/ui/notice-screen";
import { RetryButton } from "@/shell/ui/retry-button";

type Screen = { route: { name: string; params?: object }; children: ReactElement };

/** The `screenLayout` of every navigator: a screen that fails takes neither the tabs nor a call with it. */
export function screenBoundary({ route, children }: Screen) {
  return (
    <ErrorBoundary of={route.params} fallback={(retry) => <BrokenScreen name={route.name} onRetry={retry} />}>
      {children}
    </ErrorBoundary>
  );
}

function BrokenScreen({ name, onRetry }: { name: string; onRetry: () => void }) {
  const goHome = useWayHome(name);
  return (
    <NoticeScreen
      title="Экран не открылся"
      body="Это наша ошибка, с вашими данными всё в порядке. Попробуйте ещё раз."
    >
      <RetryButton onPress={onRetry} />
      {goHome ? <RetryButton label="На главную" onPress={goHome} /> : null}
    </NoticeScreen>
  );
}

/** None from where the member is at home already. */
function useWayHome(screen: string): (() => void) | null {
  const start = useStartPath();
  const pathname = usePathname();
  const { defer } = useOnboardingGate();
  if (screen === "onboarding") return defer;
  if (screen === "(tabs)" || pathname === start) return null;
  return () => {
    router.dismissTo(start);
    // From one tab to the other.
    router.navigate(start);
  };
}
