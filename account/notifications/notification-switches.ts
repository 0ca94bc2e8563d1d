/*
 * Derives what the two notification switches show and say from the stored preferences. The values
 * are resolved to plain booleans first, and the labels and notes are then written from the pair,
 * because each note may also speak of the other switch.
 */
import type { NotificationPreferences, NotificationSwitchKey } from "./notification-preferences-api";

export type NotificationSwitchValues = Record<NotificationSwitchKey, boolean>;

export type NotificationSwitchRow = {
  key: NotificationSwitchKey;
  label: string;
  accessibilityLabel: string;
  note: string;
};

export function notificationSwitchValues({ chat, calls }: NotificationPreferences): NotificationSwitchValues {
  // `??` and not `||`: calls set to false stay false while chat is on, and only null takes the
  // value of chat.
  return { chat, calls: calls ?? chat };
}

export function notificationSwitchCopy({ chat, calls }: NotificationSwitchValues): NotificationSwitchRow[] {
  // The order of the rows is part of the wording: the chat note says that the switch for calls is
  // below, and the calls note says that the one for messages is above.
  return [
    {
      key: "chat",
      label: "Сообщения",
      accessibilityLabel: "Уведомления о сообщениях",
      note: chat
        ? withOther(
            "Телефон сообщит о новых сообщениях.",
            calls && "Выключите — перестанут приходить сообщения, звонки продолжат звонить.",
          )
        : withOther(
            "Сообщения телефон не показывает.",
            calls && "Звонки при этом звонят — у них свой выключатель ниже.",
          ),
    },
    {
      key: "calls",
      label: "Звонки",
      accessibilityLabel: "Уведомления о звонках",
      note: calls
        ? withOther(
            "Телефон зазвонит о входящем, даже если беседа без звука.",
            chat && "Выключите — перестанут звонить звонки, сообщения продолжат приходить.",
          )
        : withOther(
            "О входящем звонке телефон молчит.",
            chat && "Сообщения при этом приходят — у них свой выключатель выше.",
          ),
    },
  ];
}

/** What is said of the other switch holds only while that one is on. */
function withOther(own: string, other: string | false): string {
  // With chat off and calls on, the chat note has two sentences. With both off, `other` is false
  // and only the first remains.
  return other ? `${own} ${other}` : own;
}

export function notificationSwitchesHint(enabled: boolean): string {
  return enabled
    ? "Сообщения и звонки выключаются порознь: заглушить переписку и при этом слышать вызовы — нормально."
    : "Все уведомления выключены на сайте — пока так, не придёт ни сообщение, ни звонок. Тумблеры ниже сохранены и заработают, когда включите уведомления снова.";
}
