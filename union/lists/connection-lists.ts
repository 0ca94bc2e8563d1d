import type { CandidateNews } from "../candidate-news";
import type {
  ConnectionRequest,
  ConnectionRequestLists,
  RequestAnswer,
  UnionPersonSummary,
} from "../records";

import { formatDateInDigits } from "@/shell/text/calendar";

export const CONNECTION_TABS = [
  { key: "incoming", label: "Входящие", empty: "Новых входящих заявок пока нет." },
  { key: "outgoing", label: "Исходящие", empty: "Исходящих заявок пока нет." },
  { key: "accepted", label: "Принятые", empty: "Принятых связей пока нет." },
] as const;

export type ConnectionTab = (typeof CONNECTION_TABS)[number]["key"];

export const CONNECTION_STATUS_LABELS: Readonly<Record<ConnectionRequest["status"], string>> = {
  pending: "Ожидает ответа",
  accepted: "Принято",
  declined: "Отклонено",
  cancelled: "Отменено",
};

/** What an answer makes of a request. */
export const ANSWERED = { accept: "accepted", decline: "declined" } as const;

type Order = (one: ConnectionRequest, other: ConnectionRequest) => number;

/** What has no readable time stands last. */
const latestFirst =
  (timeOf: (request: ConnectionRequest) => string): Order =>
  (one, other) =>
    (Date.parse(timeOf(other)) || 0) - (Date.parse(timeOf(one)) || 0);

const newestFirst = latestFirst(({ createdAt }) => createdAt);

/** Those come first of whom it is true. */
const first =
  (isTrue: (request: ConnectionRequest) => boolean): Order =>
  (one, other) =>
    Number(isTrue(other)) - Number(isTrue(one));

function inOrder(requests: readonly ConnectionRequest[], ...orders: Order[]): ConnectionRequest[] {
  return [...requests].sort((one, other) =>
    orders.reduce((decided, order) => decided || order(one, other), 0),
  );
}

/** Who likes the member and waits for an answer. */
export function pendingLikes(
  { incoming }: ConnectionRequestLists,
  favorites: ReadonlySet<string>,
): ConnectionRequest[] {
  return inOrder(
    incoming.filter(({ status }) => status === "pending"),
    first(({ user }) => favorites.has(user.id)),
    first(({ isSuperlike }) => isSuperlike),
    newestFirst,
  );
}

export function connectionLists(lists: ConnectionRequestLists): Record<ConnectionTab, ConnectionRequest[]> {
  return {
    incoming: inOrder(
      lists.incoming,
      first(({ status }) => status === "pending"),
      newestFirst,
    ),
    outgoing: inOrder(lists.outgoing, newestFirst),
    accepted: acceptedConnections(lists),
  };
}

/** Each once, whichever of the two asked, the latest answer first. */
export function acceptedConnections({ incoming, outgoing }: ConnectionRequestLists): ConnectionRequest[] {
  const accepted = [...incoming, ...outgoing].filter(({ status }) => status === "accepted");
  const byId = new Map(accepted.map((request) => [request.id, request]));
  return inOrder([...byId.values()], latestFirst(latestTime));
}

/** When it was answered, or else sent. */
export function latestTime({ respondedAt, createdAt }: ConnectionRequest): string {
  return respondedAt ?? createdAt;
}

/** The lists as they are once the member has answered. */
export function withAnswer(
  lists: ConnectionRequestLists,
  requestId: string,
  answer: RequestAnswer,
  now: Date,
): ConnectionRequestLists {
  const answered = { status: ANSWERED[answer], respondedAt: now.toISOString() };
  return {
    ...lists,
    incoming: lists.incoming.map((request) =>
      request.id === requestId ? { ...request, ...answered } : request,
    ),
  };
}

/** The same ones where the news doesn't touch them. */
export function listsAfterNews(lists: ConnectionRequestLists, news: CandidateNews): ConnectionRequestLists {
  if (news.kind === "answered") return withAnswer(lists, news.requestId, news.answer, new Date());
  if (news.kind !== "blocked") return lists;
  const others = (requests: ConnectionRequest[]) => requests.filter(({ user }) => user.id !== news.userId);
  return { incoming: others(lists.incoming), outgoing: others(lists.outgoing) };
}

export function placeLine({ city, country }: Pick<UnionPersonSummary, "city" | "country">): string {
  return [city, country].filter(Boolean).join(", ") || "Город не указан";
}

/** 05.03.2024, and nothing for what is no time. */
export function shortDate(time: string): string {
  const date = new Date(time);
  return Number.isNaN(date.getTime()) ? "" : formatDateInDigits(date);
}
