export type AlertButton = {
  text: string;
  style?: "default" | "cancel" | "destructive";
  onPress?: () => void;
};
export type AlertRequest = { title: string; message?: string; buttons?: readonly AlertButton[] };

/** Without buttons of its own an alert has one that closes it. */
export function alertButtons({ buttons = [] }: AlertRequest): readonly AlertButton[] {
  return buttons.length > 0 ? buttons : [{ text: "OK" }];
}

/** The button that backing out of an alert stands for; none when the member has to choose. */
export function backOutButton(buttons: readonly AlertButton[]): AlertButton | undefined {
  return buttons.find(({ style }) => style === "cancel") ?? (buttons.length === 1 ? buttons[0] : undefined);
}
