import { REPORT_COMMENT_MAX, REPORT_REASONS } from "@/union/candidate/report";
import type {
  BoostStatus,
  ConnectionRequest,
  ConnectionRequestLists,
  UnionArchiveList,
  UnionBlockList,
} from "@/union/records";

import type { StoredMember } from "../../members";
import type { Portal } from "../../portal";
import type { Exchange } from "../../server/exchange";
import { readOneOf, readOptionalText, readText } from "../../server/input";
import { PortalError } from "../../server/portal-error";
import type { Chat } from "../chat/chat-actions";
import type { Connections } from "./connections";
import type { StoredConnection, UnionStore } from "./union-store";
import { isToldOf, type UnionViews, viewOf } from "./views";

const BOOST_MINUTES = 40;

export function decisionRoutes(
  { routes }: Portal,
  store: UnionStore,
  views: UnionViews,
  connections: Connections,
): void {
  const readOther = (exchange: Exchange, { id }: StoredMember) => {
    const otherId = readText(exchange.json().toUserId, "Кому", 200);
    if (otherId === id) throw new PortalError(400, "Это ваша собственная анкета");
    return views.find(otherId, id);
  };

  routes.member("POST /union/swipes", (exchange, member) => {
    const decision = readOneOf(exchange.json().decision, "Решение", ["pass", "like", "superlike"]);
    return { matched: connections.swipe(member, readOther(exchange, member), decision) };
  });
  routes.member("DELETE /union/swipes/last", (_exchange, member) => connections.undoSwipe(member));
  routes.member("POST /union/swipes/new-cycle", (_exchange, member) => connections.bringBackPassed(member));

  const boostOf = (userId: string): BoostStatus => {
    const until = store.boostedUntil.get(userId) ?? 0;
    const secondsLeft = Math.max(0, Math.ceil((until - Date.now()) / 1000));
    const active = secondsLeft > 0;
    return {
      active,
      secondsLeft,
      expiresAt: active ? new Date(until).toISOString() : null,
      durationMinutes: BOOST_MINUTES,
    };
  };
  routes.member("GET /union/boost/status", (_exchange, { id }) => boostOf(id));
  routes.member("POST /union/boost", (_exchange, { id }) => {
    if (!boostOf(id).active) store.boostedUntil.set(id, Date.now() + BOOST_MINUTES * 60_000);
    return boostOf(id);
  });
}

export function connectionRoutes(
  portal: Portal,
  store: UnionStore,
  views: UnionViews,
  connections: Connections,
): void {
  const { routes, members } = portal;
  const shownTo = (userId: string): { connection: StoredConnection; other: StoredMember }[] =>
    store
      .connectionsOf(userId)
      .filter((connection) => isToldOf(connection, userId))
      .map((connection) => ({
        connection,
        other: members.get(connection.fromId === userId ? connection.toId : connection.fromId),
      }))
      .filter(({ other }) => other.pendingDeletionAt === null);

  routes.member("GET /union/connection-requests", (_exchange, { id }): ConnectionRequestLists => {
    const requests = shownTo(id).map(({ connection, other }): ConnectionRequest => ({
      ...viewOf(connection, id),
      user: views.summary(other, id),
      createdAt: connection.createdAt,
      respondedAt: connection.respondedAt,
    }));
    return {
      incoming: requests.filter(({ direction }) => direction === "incoming"),
      outgoing: requests.filter(({ direction }) => direction === "outgoing"),
    };
  });

  routes.member("GET /union/connection-requests/counts", (_exchange, { id }) => ({
    incomingPending: shownTo(id).filter(
      ({ connection: { toId, status } }) => toId === id && status === "pending",
    ).length,
  }));

  routes.member("POST /union/connection-requests", (exchange, member) => {
    const otherId = readText(exchange.json().toUserId, "Кому", 200);
    if (otherId === member.id) throw new PortalError(400, "Это ваша собственная анкета");
    connections.request(member, views.find(otherId, member.id));
  });
  routes.member("PATCH /union/connection-requests/{id}/accept", (exchange, member) =>
    connections.respond(member, exchange.param("id"), true),
  );
  routes.member("PATCH /union/connection-requests/{id}/decline", (exchange, member) =>
    connections.respond(member, exchange.param("id"), false),
  );
}

/** Stars, the archive, blocks and complaints. */
export function memberRoutes(
  { routes, members }: Portal,
  store: UnionStore,
  views: UnionViews,
  chat: Chat,
): void {
  const readOther = (exchange: Exchange, { id }: StoredMember): string => {
    const otherId = exchange.param("userId");
    if (otherId === id || !members.find(otherId)) throw new PortalError(404, "Такого участника нет");
    return otherId;
  };

  routes.member("GET /union/favorites", (_exchange, { id }) => ({ userIds: [...store.favorites.of(id)] }));
  routes.member("POST /union/favorites/{userId}", (exchange, member) => {
    store.favorites.of(member.id).add(readOther(exchange, member));
  });
  routes.member("DELETE /union/favorites/{userId}", (exchange, { id }) => {
    store.favorites.of(id).delete(exchange.param("userId"));
  });

  routes.member("GET /union/archive", (_exchange, { id }): UnionArchiveList => ({
    items: [...store.archives.of(id)]
      .reverse()
      .map((userId) => members.get(userId))
      .filter((other) => other.pendingDeletionAt === null && !members.areApart(id, other.id))
      .map((other) => ({ user: views.summary(other, id) })),
  }));
  routes.member("POST /union/archive/{userId}", (exchange, member) => {
    store.archives.of(member.id).add(readOther(exchange, member));
  });
  routes.member("DELETE /union/archive/{userId}", (exchange, { id }) => {
    store.archives.of(id).delete(exchange.param("userId"));
  });

  routes.member("GET /union/blocks", (_exchange, { id }): UnionBlockList => ({
    blocked: members.blockedBy(id).map((userId) => ({ userId, name: members.ref(userId).name })),
  }));
  routes.member("POST /union/users/{userId}/block", (exchange, member) => {
    const otherId = readOther(exchange, member);
    members.block(member.id, otherId);
    store.part(member.id, otherId);
    chat.followBlocks(member.id, otherId);
  });
  routes.member("DELETE /union/users/{userId}/block", (exchange, { id }) => {
    const otherId = exchange.param("userId");
    members.unblock(id, otherId);
    chat.followBlocks(id, otherId);
  });

  routes.member("POST /union/users/{userId}/report", (exchange, member) => {
    readOther(exchange, member);
    const { reason, comment } = exchange.json();
    readOneOf(
      reason,
      "Причина",
      REPORT_REASONS.map(({ value }) => value),
    );
    readOptionalText(comment, "Комментарий", REPORT_COMMENT_MAX);
  });
}
