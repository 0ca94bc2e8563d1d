/** What Telegram offers an app that it opens inside itself. Older versions can't ask for the bot's permission. */
export type TelegramWebApp = {
  /** Who opened the app, signed by Telegram for the server. */
  initData: string;
  /** Asks the member whether the bot may write to them. */
  requestWriteAccess?: (answer: (allowed: boolean) => void) => void;
};

/** Null outside Telegram. */
export function loadTelegramWebApp(): TelegramWebApp | null {
  return null;
}
