import { router } from "expo-router";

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

/** The screens that a member reaches from the services tab alone. */
export function MemberLinks() {
  return LINKS.map(({ path, ...link }) => (
    <LinkRow key={path} {...link} onPress={() => router.navigate(path)} />
  ));
}
