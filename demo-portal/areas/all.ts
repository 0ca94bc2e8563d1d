import type { Portal, PortalOptions, Seed } from "../portal";
import { callsArea } from "./calls/calls";
import { chatArea } from "./chat/chat";
import { communitiesArea } from "./communities";
import { conferencesArea } from "./conferences/conferences";
import { filesArea } from "./files";
import { groupCallsArea } from "./group-calls/group-calls";
import { notificationsArea } from "./notifications";
import { placesArea } from "./places";
import { profileArea } from "./profile";
import { servicesArea } from "./services";
import { signInArea } from "./sign-in";
import { sitePagesArea } from "./site-pages";
import { statusesArea } from "./statuses";
import { switchesArea } from "./switches";

/** Each area registers its paths and seeds; one that builds on another gets what that one returns. */
export function openAreas(
  portal: Portal,
  size: Omit<Seed, "kind">,
  { ringMs, absenceMs }: PortalOptions,
): void {
  switchesArea(portal, size);
  filesArea(portal);
  const { signedInByCookie } = signInArea(portal);
  sitePagesArea(portal, signedInByCookie);
  profileArea(portal);
  placesArea(portal);
  communitiesArea(portal);
  servicesArea(portal);
  const notifications = notificationsArea(portal);
  const chat = chatArea(portal, notifications);
  statusesArea(portal, chat);
  callsArea(portal, chat, notifications, ringMs);
  conferencesArea(portal, chat, groupCallsArea(portal, chat, absenceMs));

  portal.routes.member("GET /chat/stream", (exchange, member) => portal.events.open(exchange, member.id));
}
