/*
 * Sets up matchmaking by building one store, with the views and the connections on top of it, and
 * passing those same objects to the functions that register routes. What one route writes to the
 * store is therefore what the others read. Seeding empties the store, and only the full kind fills
 * it again.
 */
import type { Portal } from "../../portal";
import type { Chat } from "../chat/chat-actions";
import type { Notifications } from "../notifications";
import { connectionRoutes, decisionRoutes, memberRoutes } from "./connection-routes";
import { Connections } from "./connections";
import { feedRoutes } from "./feed-routes";
import { galleryRoutes } from "./gallery-routes";
import { profileRoutes } from "./profile-routes";
import { seedUnion } from "./seed";
import { UnionStore } from "./union-store";
import { UnionViews } from "./views";

/** Matchmaking: profiles, who is proposed to whom, and what they decide about each other. */
export function unionArea(portal: Portal, chat: Chat, notifications: Notifications): void {
  const store = new UnionStore(portal);
  const views = new UnionViews(portal, store);
  const connections = new Connections(portal, store, chat, notifications);
  // The store is cleared in place, not replaced, because the objects and routes set up here keep a
  // reference to it.
  portal.onSeed(({ kind }) => {
    store.clear();
    if (kind === "full") seedUnion(portal, store);
  });

  profileRoutes(portal, store);
  galleryRoutes(portal, store);
  feedRoutes(portal, store, views);
  // `find` throws before a card is built, so a hidden profile yields a 404 instead of a partial
  // card.
  portal.routes.member("GET /union/users/{userId}", (exchange, member) =>
    views.card(views.self(member), views.find(exchange.param("userId"), member.id)),
  );
  decisionRoutes(portal, store, views, connections);
  connectionRoutes(portal, store, views, connections);
  memberRoutes(portal, store, views, chat);
}
