import { router } from "expo-router";

import { HOME_SECTION_VIEWS } from "@/components/chat/home-section-views";
import { isRouteReady } from "@/shell/routes";
import { LinkRow } from "@/shell/ui/link-row";

const LINKS = [
  {
    label: "Настройки",
    path: "/settings",
    hint: "Что показывать на главной: блог-лента, статусы, быстрая конференция",
  },
  { label: "Аккаунт и способы входа", path: "/account" },
  { label: "Поддержка", path: "/support" },
];

/** Without a section to show or hide there is nothing to set. */
const hasSettings = Object.keys(HOME_SECTION_VIEWS).length > 0;

/** The screens that a member reaches from the services tab alone. */
export function MemberLinks() {
  return LINKS.filter(({ path }) => isRouteReady(path) && (path !== "/settings" || hasSettings)).map(
    ({ path, ...link }) => <LinkRow key={path} {...link} onPress={() => router.navigate(path)} />,
  );
}
