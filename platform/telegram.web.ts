import type { TelegramWebApp } from "./telegram";

declare global {
  interface Window {
    /** Put there by Telegram's own script, in a page that loads it. */
    Telegram?: { WebApp?: TelegramWebApp };
  }
}

export function loadTelegramWebApp(): TelegramWebApp | null {
  const webApp = window.Telegram?.WebApp;
  // In a page that was opened elsewhere the script is there too, but knows of nobody.
  return webApp?.initData ? webApp : null;
}
