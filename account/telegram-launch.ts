import { loadTelegramWebApp } from "@/platform/telegram";

/** What Telegram hands to the app when it runs inside Telegram. The server takes it unchanged. */
export type TelegramLaunch = { initData: string };

const webApp = loadTelegramWebApp();

/** Null outside Telegram, so always on a phone. */
export const telegramLaunch: TelegramLaunch | null = webApp && { initData: webApp.initData };
