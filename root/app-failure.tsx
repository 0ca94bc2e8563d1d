import type { ErrorBoundaryProps } from "expo-router";

import { NoticeScreen } from "@/shell/ui/notice-screen";
import { RetryButton } from "@/shell/ui/retry-button";
import { ThemeProvider } from "@/shell/ui/theme-provider";

/** The last resort, for what fails outside of any screen. */
export function AppFailure({ retry }: ErrorBoundaryProps) {
  return (
    <ThemeProvider>
      <NoticeScreen
        title="Приложение споткнулось"
        body="Это наша ошибка. Попробуйте ещё раз — из аккаунта вы не вышли."
      >
        <RetryButton onPress={() => void retry()} />
      </NoticeScreen>
    </ThemeProvider>
  );
}
