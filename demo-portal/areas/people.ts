/*
 * Serves the search of members, their profiles and the requests to see each other's contacts. A
 * request starts as pending and is then accepted or declined by its receiver, or cancelled by its
 * sender; an accepted one opens contacts both ways. All requests sit in one list kept newest
 * first, and each member's view of incoming and outgoing ones is worked out from it on demand.
 * Members who are kept apart don't find each other in any of these.
 */
import { randomUUID } from "node:crypto";

import { seedContactRequests, PERSON_DETAILS } from "./people-seed";

import type { ContactRequest, PeopleRequests, Person, PersonCard } from "@/people/people-api";

import { type StoredMember, verificationOf } from "../members";
import type { Portal } from "../portal";
import { readFlag, readNumber, readOptionalText, readText } from "../server/input";
import { PortalError } from "../server/portal-error";
import type { Chat } from "./chat/chat-actions";
import type { Notifications } from "./notifications";

/**
 * Stored with both ends; direction, the other member and the contacts depend on who looks and are
 * added in viewFor.
 */
export type StoredContactRequest = Pick<
  ContactRequest,
  "id" | "status" | "message" | "createdAt" | "respondedAt"
> & { fromId: string; toId: string };

const PAGE = 20;
const REQUESTS_A_DAY = 10;
const LONGEST_MESSAGE = 500;
const REQUESTS_PATH = "/contacts/requests";

/** The directory of members, and the requests by which they open their contacts to each other. */
export function peopleArea(portal: Portal, { acquaint }: Chat, notifications: Notifications): void {
  const { routes, members } = portal;
  /** Newest first. */
  let requests: StoredContactRequest[] = [];
  // While set, it replaces the counted remainder and doesn't go down as requests are sent. Seeding
  // clears it.
  let forcedRemaining: number | null = null;
  portal.onSeed(({ kind }) => {
    requests = kind === "full" ? seedContactRequests() : [];
    forcedRemaining = null;
    // Seeded acceptances never pass through the respond route, so the two members are made
    // acquainted here.
    for (const { fromId, toId, status } of requests) {
      if (status === "accepted") members.acquaint(fromId, toId);
    }
  });
  portal.forces.set("remainingToday", (value) => {
    forcedRemaining = readNumber(value, "remainingToday", 0, REQUESTS_A_DAY);
  });

  const remainingOf = (userId: string): number => {
    // Midnight in the server's time zone, in milliseconds.
    const midnight = new Date().setHours(0, 0, 0, 0);
    const sent = requests.filter(
      ({ fromId, createdAt }) => fromId === userId && Date.parse(createdAt) >= midnight,
    );
    // Cancelled and declined requests count as well, so withdrawing one doesn't give it back:
    // three sent today leave 7. A forced 0 holds, since ?? passes over null only.
    return forcedRemaining ?? Math.max(0, REQUESTS_A_DAY - sent.length);
  };

  // Who asked doesn't matter, as both ids are looked for at either end.
  const isOpenTo = (viewerId: string, userId: string): boolean =>
    requests.some(
      ({ fromId, toId, status }) =>
        status === "accepted" && [fromId, toId].includes(viewerId) && [fromId, toId].includes(userId),
    );

  const viewFor = (userId: string): PeopleRequests => {
    // Null contacts mean they are still closed; an empty object means they are open but the member
    // has given none, as with Alexandra.
    const view = ({ fromId, toId, ...request }: StoredContactRequest): ContactRequest => {
      const other = members.get(fromId === userId ? toId : fromId);
      const { userId: otherId, name, avatarUrl, headline, city } = cardOf(portal, other);
      return {
        ...request,
        direction: fromId === userId ? "outgoing" : "incoming",
        user: { userId: otherId, name, avatarUrl, headline, city },
        contacts: request.status === "accepted" ? (PERSON_DETAILS[other.id]?.contacts ?? {}) : null,
      };
    };
    // Hidden from the view only: the requests stay in the list and still count towards the day's
    // limit.
    const shown = requests.filter(({ fromId, toId }) => !members.areApart(fromId, toId));
    return {
      remainingToday: remainingOf(userId),
      incoming: shown.filter(({ toId }) => toId === userId).map(view),
      outgoing: shown.filter(({ fromId }) => fromId === userId).map(view),
    };
  };

  const findPending = (
    id: string,
    mine: (request: StoredContactRequest) => boolean,
  ): StoredContactRequest => {
    // Ownership is part of the search, so another member's request gives the same 404 as one that
    // doesn't exist. The 409 is kept for the member's own request that is no longer pending.
    const request = requests.find((candidate) => candidate.id === id && mine(candidate));
    if (!request) throw new PortalError(404, "Такого запроса нет");
    if (request.status !== "pending")
      throw new PortalError(409, "На этот запрос уже ответили или его отозвали");
    return request;
  };

  routes.member("GET /chat/people/search", ({ query }, { id }) => {
    const words = (query.get("q") ?? "").trim().toLowerCase();
    const page = Math.max(1, Number(query.get("page")) || 1);
    // Missing, zero or unreadable gives 20, otherwise 1 to 50. Page 3 by 20 takes items 41 to 60,
    // and hasMore needs at least 61 found.
    const size = Math.min(50, Math.max(1, Number(query.get("pageSize")) || PAGE));
    const found = members
      .all()
      .filter(
        (member) => member.id !== id && member.pendingDeletionAt === null && !members.areApart(id, member.id),
      )
      .map((member) => cardOf(portal, member))
      .filter(({ name, city }) => `${name}\n${city ?? ""}`.toLowerCase().includes(words));
    return {
      items: found.slice((page - 1) * size, page * size),
      page,
      hasMore: found.length > page * size,
    };
  });

  routes.member("GET /chat/people/users/{userId}", (exchange, { id }): Person => {
    const member = members.find(exchange.param("userId"));
    // One answer for both cases, so it doesn't tell that the member exists.
    if (!member || members.areApart(id, member.id))
      throw new PortalError(404, "Такого участника на портале нет");
    const details = PERSON_DETAILS[member.id];
    const open = details?.openToAll || isOpenTo(id, member.id);
    return {
      ...cardOf(portal, member),
      ashram: details?.ashram ?? null,
      format: details?.format ?? "any",
      spiritualStage: member.spiritualStage,
      languages: details?.languages ?? [],
      about: member.about,
      offers: details?.offers ?? null,
      tags: (details?.tags ?? []).map((nameRu) => ({ id: nameRu, nameRu })),
      contacts: open ? (details?.contacts ?? {}) : null,
    };
  });

  routes.member("GET /chat/people/requests", (_exchange, { id }) => viewFor(id));

  routes.member("POST /chat/people/requests", (exchange, { id }) => {
    const body = exchange.json();
    const toId = readText(body.toUserId, "Кому", 200);
    if (toId === id || !members.find(toId) || members.areApart(id, toId))
      throw new PortalError(404, "Такого участника на портале нет");
    // Only a pending request in the same direction stands in the way. After a refusal or a
    // withdrawal the member may ask again, within the day's limit.
    if (
      requests.some(
        (request) => request.status === "pending" && request.fromId === id && request.toId === toId,
      )
    )
      throw new PortalError(409, "Вы уже отправили запрос этому участнику");
    if (remainingOf(id) === 0)
      throw new PortalError(409, "На сегодня запросов больше нет. Продолжите завтра.");
    // The message is read while the object is being built, so if that throws, nothing is added and
    // nobody is notified. Adding at the front keeps the order.
    requests.unshift({
      id: randomUUID(),
      fromId: id,
      toId,
      status: "pending",
      message: readOptionalText(body.message, "Сообщение", LONGEST_MESSAGE),
      createdAt: new Date().toISOString(),
      respondedAt: null,
    });
    notifications.notify(toId, {
      title: members.ref(id).name,
      body: "Просит открыть ваши контакты",
      category: "chat",
      url: REQUESTS_PATH,
    });
    return viewFor(id);
  });

  routes.member("POST /chat/people/requests/{id}/respond", (exchange, { id }) => {
    const accept = readFlag(exchange.json().accept, "Ответ");
    const request = findPending(exchange.param("id"), ({ toId }) => toId === id);
    // Changes the stored object itself, so the sender's next view shows the answer too.
    Object.assign(request, {
      status: accept ? "accepted" : "declined",
      respondedAt: new Date().toISOString(),
    });
    // After a refusal the sender gets no notification and sees it only in the list.
    if (accept) {
      acquaint(request.fromId, id);
      notifications.notify(request.fromId, {
        title: members.ref(id).name,
        body: "Теперь вам открыты контакты",
        category: "chat",
        url: REQUESTS_PATH,
      });
    }
    return viewFor(id);
  });

  routes.member("DELETE /chat/people/requests/{id}", (exchange, { id }) => {
    // Only the sender can withdraw. The date of answer stays null, as nobody answered.
    findPending(exchange.param("id"), ({ fromId }) => fromId === id).status = "cancelled";
    return viewFor(id);
  });
}

/**
 * The common part of search results, profiles and requests. The headline comes from the written
 * details, the rest from the member, and whatever is absent becomes null.
 */
function cardOf({ members }: Portal, member: StoredMember): PersonCard {
  const { name, avatarUrl } = members.ref(member.id);
  return {
    userId: member.id,
    name,
    avatarUrl,
    headline: PERSON_DETAILS[member.id]?.headline ?? null,
    statusLine: member.statusLine,
    city: member.homeLocation?.city ?? null,
    country: member.homeLocation?.country ?? null,
    ...verificationOf(member),
  };
}
