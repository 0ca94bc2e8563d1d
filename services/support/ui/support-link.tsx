import { router } from "expo-router";

import type { SupportOrigin } from "../support-origins";

import { TextLink } from "@/shell/ui/text-link";

/** Leads from a screen that has failed to a ticket that says which one it was. */
export function SupportLink({ from }: { from: SupportOrigin }) {
  return (
    <TextLink
      label="Написать в поддержку"
      hint="Откроется форма обращения, экран и версия приложения подставятся сами"
      onPress={() => router.navigate({ pathname: "/support/new", params: { from } })}
    />
  );
}
