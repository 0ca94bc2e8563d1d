import type { Portal, Seed } from "../portal";
import { callsArea } from "./calls";
import { chatArea } from "./chat/chat";
import { communitiesArea } from "./communities";
import { filesArea } from "./files";
import { notificationsArea } from "./notifications";
import { placesArea } from "./places";
import { profileArea } from "./profile";
import { servicesArea } from "./services";
import { signInArea } from "./sign-in";
import { sitePagesArea } from "./site-pages";
import { statusesArea } from "./statuses";
import { switchesArea } from "./switches";

/** Each area registers its paths and seeds; one that builds on another gets what that one returns. */
export function openAreas(portal: Portal, size: Omit<Seed, "kind">): void {
  switchesArea(portal, size);
  filesArea(portal);
  const { signedInByCookie } = signInArea(portal);
  sitePagesArea(portal, signedInByCookie);
  profileArea(portal);
  placesArea(portal);
  communitiesArea(portal);
  servicesArea(portal);
  const chat = chatArea(portal, notificationsArea(portal));
  statusesArea(portal, chat);
  callsArea(portal);

  portal.routes.member("GET /chat/stream", (exchange, member) => portal.events.open(exchange, member.id));
}
