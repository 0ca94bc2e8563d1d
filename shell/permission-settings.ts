import { showAlert } from "./alert";

import { openAppSettings } from "@/platform/browser";

/** Leads to where a refused permission can be given after all. `access` names it: "к микрофону". */
export async function openPermissionSettings(access: string): Promise<void> {
  try {
    await openAppSettings();
  } catch {
    showAlert({
      title: "Не получилось",
      message: `Откройте настройки сами и разрешите доступ ${access}.`,
      // A call that has failed offers the settings on its own screen.
      isAskedFor: true,
    });
  }
}
