export type MainTab = {
  name: string;
  title: string;
  icon: "chats" | "calls" | "services" | "people" | "communities";
};

/** Without the inset below it. */
export const TAB_BAR_HEIGHT_DP = 60;

export const MAIN_TABS: readonly MainTab[] = [
  { name: "index", title: "Чаты", icon: "chats" },
  { name: "calls", title: "Звонки", icon: "calls" },
  { name: "services", title: "Сервисы", icon: "services" },
  { name: "people", title: "Люди", icon: "people" },
  { name: "communities", title: "Общины", icon: "communities" },
];
