/** What a member can do about the bot's messages here. */
export type TelegramSectionView = { showToggle: boolean; showEnableButton: boolean; hint: string | null };

type Situation = {
  /** The app runs inside Telegram, the only place where the bot can get its permission. */
  inTelegram: boolean;
  connected: boolean;
  telegramBotHandle: string;
};

export function describeTelegramNotificationsSection({
  inTelegram,
  connected,
  telegramBotHandle,
}: Situation): TelegramSectionView {
  if (connected) return { showToggle: true, showEnableButton: false, hint: null };
  if (inTelegram) return { showToggle: false, showEnableButton: true, hint: null };
  const hint = `Откройте Talinkora в Telegram через ${telegramBotHandle}, чтобы получать уведомления там.`;
  return { showToggle: false, showEnableButton: false, hint };
}
