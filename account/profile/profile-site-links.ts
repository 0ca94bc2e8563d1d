/*
 * Lists the pages of the site where a member can change what the app can't, and builds their full
 * addresses. Entries hold only a path, so one list serves whichever web origin the caller passes
 * in.
 */
import { serviceUrl } from "@/services/portal-services";

export type ProfileSiteLink = { id: string; label: string; description: string; path: string };

/** What the app shows of a member and only the site can change. */
export const PROFILE_SITE_LINKS: readonly ProfileSiteLink[] = [
  {
    id: "profile",
    label: "Открыть профиль на сайте",
    description: "Город, языки, дата рождения, пол, соцсети и мессенджеры — их в приложении пока нет.",
    path: "/profile",
  },
  {
    id: "self-identification",
    label: "Пройти знакомство заново",
    description:
      "Этап пути и духовная линия приходят из анкеты знакомства. Из приложения её не пройти заново — только на сайте.",
    path: "/self-identification",
  },
];

export function profileSiteUrl(webOrigin: string, link: ProfileSiteLink): string {
  return serviceUrl(webOrigin, link.path);
}
