/*
 * Sets up the whole portal by calling one function for each area in a fixed order. The order
 * follows what areas hand to each other: sign-in returns the cookie lookup that the site frame and
 * astro pages use, notifications go to support, wellness, chat and later areas, and chat goes on
 * to the areas that work with conversations. A new area has to stand after those whose results it
 * takes.
 */
import type { Portal, PortalOptions, Seed } from "../portal";
import { astroArea } from "./astro";
import { blogArea } from "./blog";
import { callsArea } from "./calls/calls";
import { chatArea } from "./chat/chat";
import { communitiesArea } from "./communities";
import { conferencesArea } from "./conferences/conferences";
import { filesArea } from "./files";
import { groupCallsArea } from "./group-calls/group-calls";
import { musicArea } from "./music/music";
import { notificationsArea } from "./notifications";
import { peopleArea } from "./people";
import { placesArea } from "./places";
import { profileArea } from "./profile";
import { releasesArea } from "./releases";
import { searchArea } from "./search";
import { servicesArea } from "./services";
import { signInArea } from "./sign-in";
import { siteFrameArea } from "./site-frame";
import { sitePagesArea } from "./site-pages";
import { statusesArea } from "./statuses";
import { supportArea } from "./support";
import { switchesArea } from "./switches";
import { unionArea } from "./union/union";
import { wellnessArea } from "./wellness";
import { workArea } from "./work";

/** Each area registers its paths and seeds; one that builds on another gets what that one returns. */
export function openAreas(
  portal: Portal,
  size: Omit<Seed, "kind">,
  { ringMs, absenceMs, release }: PortalOptions,
): void {
  switchesArea(portal, size);
  filesArea(portal);
  releasesArea(portal, release);
  // Has to run before the site frame and astro areas, which take this lookup to learn which member
  // a page request comes from.
  const { signedInByCookie } = signInArea(portal);
  sitePagesArea(portal);
  siteFrameArea(portal, signedInByCookie);
  astroArea(portal, signedInByCookie);
  profileArea(portal);
  placesArea(portal);
  communitiesArea(portal);
  servicesArea(portal);
  searchArea(portal);
  workArea(portal);
  musicArea(portal);
  blogArea(portal);
  const notifications = notificationsArea(portal);
  supportArea(portal, notifications);
  wellnessArea(portal, notifications);
  const chat = chatArea(portal, notifications);
  statusesArea(portal, chat);
  peopleArea(portal, chat, notifications);
  unionArea(portal, chat, notifications);
  callsArea(portal, chat, notifications, ringMs);
  // The group calls area opens first, because its result is an argument of the conferences area.
  conferencesArea(portal, chat, groupCallsArea(portal, chat, absenceMs));

  // The stream is opened under the member's id, the same key by which calls send their events to a
  // member.
  portal.routes.member("GET /chat/stream", (exchange, member) => portal.events.open(exchange, member.id));
}
