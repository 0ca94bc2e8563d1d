/*
 * Turns the settled answers of four searches into what the screen draws: groups of rows, an empty
 * result or an error. buildSearchView sends each answer through part, which gives either the
 * groups of that source or its label for the note on what is missing. The function for each source
 * cuts the rows to SEARCH_PER_GROUP and hands them to row, which adds the spoken label. Cards of
 * the portal also pass portalCardTarget, which picks a screen, a page of the site or no row.
 * Nothing is kept between calls.
 */
import { onOneLine, SEARCH_PER_GROUP } from "./portal-search";
import type { ChatSearchReply, PortalSearchReply, SearchAnswers, SettledSearch } from "./portal-search-api";

import type { CommunitySearchPage } from "@/people/communities/communities-api";
import { communityRoute } from "@/people/communities/community-memberships";
import type { PeopleSearchPage } from "@/people/people-api";
import { textStart } from "@/shell/text/text-start";

/** A screen of the app, or a page of the portal's site. */
export type SearchTarget =
  { kind: "route"; pathname: string; params: Record<string, string> } | { kind: "site"; path: string };

export type SearchItem = {
  /** No other row of its group has it. */
  key: string;
  title: string;
  subtitle: string | null;
  target: SearchTarget;
  /** What a screen reader says of the row. */
  accessibilityLabel: string;
};

/** Never without a row. */
export type SearchGroup = { id: string; title: string; items: SearchItem[] };

/** What a finished search shows; `unavailable` names what didn't answer. */
export type SearchView =
  | { kind: "results"; groups: SearchGroup[]; unavailable: string[] }
  | { kind: "empty"; unavailable: string[] }
  | { kind: "error" };

/**
 * serviceLabel falls back to the key, so a service absent here still gets a title.
 * SEARCH_SCOPE_HINT spells out the same names by hand, so a change here needs one there.
 */
export const PORTAL_SERVICE_LABELS: ReadonlyMap<string, string> = new Map([
  ["library", "Образование"],
  ["pothika", "Библиотека"],
  ["music", "Музыка"],
  ["motivation", "Вдохновение"],
  ["notices", "Объявления"],
  ["market", "Рынок"],
  ["wellness", "Здоровье"],
]);

export const SEARCH_SCOPE_HINT =
  "Люди, общины, ваша переписка и материалы сервисов: Образование, Библиотека, Музыка, Вдохновение, Объявления, Рынок и Здоровье.";

const MESSAGE_SNIPPET = 90;
const MATERIAL_SNIPPET = 70;

/**
 * One answer that is ok, even without rows, rules out the error. A skipped chat search counts as
 * not ok, so the other three failing is then enough for it.
 */
export function buildSearchView({ people, communities, chats, portal }: SearchAnswers): SearchView {
  if ([people, communities, chats, portal].every(({ status }) => status !== "ok")) return { kind: "error" };
  // This order is that of the groups on the screen and of the names in the note. A skipped chat
  // search was never asked, so it must not pass through part, which would name it as unavailable.
  const parts = [
    part(people, "Люди", peopleGroup),
    part(communities, "Общины", communitiesGroup),
    chats.status === "skipped" ? NOTHING : part(chats, "Переписка", chatsGroup),
    part(portal, "материалы сервисов", portalGroups),
  ];
  // The portal can answer and still name services that didn't. When it fails as a whole, part has
  // already given the one label for it.
  const late = portal.status === "ok" ? portal.data.unavailable.map(serviceLabel) : [];
  // The functions above return a group even when it has no rows. It has to go before the count
  // below, or a search without findings would pass for results.
  const groups = parts.flatMap((each) => each.groups).filter(({ items }) => items.length > 0);
  const unavailable = [...parts.flatMap((each) => each.unavailable), ...late];
  return groups.length > 0 ? { kind: "results", groups, unavailable } : { kind: "empty", unavailable };
}

type Part = { groups: SearchGroup[]; unavailable: string[] };
const NOTHING: Part = { groups: [], unavailable: [] };

function part<Reply>(
  answer: SettledSearch<Reply>,
  label: string,
  groupsOf: (reply: Reply) => SearchGroup[],
): Part {
  return answer.status === "ok"
    ? { groups: groupsOf(answer.data), unavailable: [] }
    : { groups: [], unavailable: [label] };
}

function peopleGroup({ items }: PeopleSearchPage): SearchGroup[] {
  const rows = items.slice(0, SEARCH_PER_GROUP).map(({ userId, name, statusLine, headline, city }) =>
    row("Профиль", {
      key: `person:${userId}`,
      title: name,
      subtitle: joined([statusLine ?? headline, city]),
      target: { kind: "route", pathname: "/people/[id]", params: { id: userId } },
    }),
  );
  return [{ id: "people", title: "Люди", items: rows }];
}

/**
 * The count is always in the subtitle, so without a city it reads "участников: 12" and is never
 * null.
 */
function communitiesGroup({ items }: CommunitySearchPage): SearchGroup[] {
  const rows = items.slice(0, SEARCH_PER_GROUP).map((community) =>
    row("Община", {
      key: `community:${community.id}`,
      title: community.name,
      subtitle: joined([community.city, `участников: ${community.membersCount}`]),
      target: { kind: "route", ...communityRoute(community) },
    }),
  );
  return [{ id: "communities", title: "Общины", items: rows }];
}

/** A row for each conversation, with the first of its messages. */
function chatsGroup({ hits }: ChatSearchReply): SearchGroup[] {
  // A Map keeps the order of insertion: hits in conversations A, B, A give the rows A and B, A
  // with its first message.
  const firstHits = new Map<string, (typeof hits)[number]>();
  for (const hit of hits) {
    if (!firstHits.has(hit.conversation.id)) firstHits.set(hit.conversation.id, hit);
  }
  // The cut comes after the grouping, so many hits in one conversation take up one row, not five.
  const rows = [...firstHits.values()].slice(0, SEARCH_PER_GROUP).map(({ conversation, message }) =>
    row("Переписка", {
      key: `chat:${conversation.id}`,
      title: conversation.title,
      subtitle: [message.author.name, snippet(message.body)].filter(Boolean).join(": "),
      target: { kind: "route", pathname: "/chat/[id]", params: { id: conversation.id } },
    }),
  );
  return [{ id: "chats", title: "Переписка", items: rows }];
}

/**
 * The prefix "service:" keeps these ids apart from "people", "communities" and "chats", as the
 * screen uses the ids as React keys.
 */
function portalGroups({ groups }: PortalSearchReply): SearchGroup[] {
  return groups.map(({ service, items }) => {
    const title = serviceLabel(service);
    // Returning [] drops a card that leads nowhere. The index in the key keeps two cards with the
    // same address apart.
    const rows = items.slice(0, SEARCH_PER_GROUP).flatMap((item, index) => {
      const target = portalCardTarget(item.href);
      if (!target) return [];
      return row(target.kind === "site" ? `${title}, откроется на сайте` : title, {
        key: `${service}:${item.href}:${index}`,
        title: item.title,
        subtitle: joined([item.subtitle, snippet(item.body, MATERIAL_SNIPPET)]),
        target,
      });
    });
    return { id: `service:${service}`, title, items: rows };
  });
}

/** `what` says where the row belongs, for those who don't see the group's title. */
function row(what: string, item: Omit<SearchItem, "accessibilityLabel">): SearchItem {
  // Without the filter a missing subtitle would leave a gap between two full stops. "Лесная" with
  // "участников: 12" becomes "Лесная. участников: 12. Община".
  return { ...item, accessibilityLabel: [item.title, item.subtitle, what].filter(Boolean).join(". ") };
}

/**
 * Trimming comes before the filter, so a part of mere spaces counts as missing: [" ", "Тула"]
 * gives "Тула". When nothing is left, null lets the row drop its second line.
 */
function joined(parts: readonly (string | null | undefined)[]): string | null {
  return (
    parts
      .map((part) => part?.trim())
      .filter(Boolean)
      .join(" · ") || null
  );
}

/** Where the address of a found material leads: null unless it is a path of the portal. Only products have a screen. */
export function portalCardTarget(href: string): SearchTarget | null {
  const path = href.trim();
  // One leading slash is required and a second is refused, since a browser reads "//name" as
  // another host.
  if (!/^\/(?!\/)/.test(path)) return null;
  // Takes 8 to 14 digits, then at most a slash and a query or fragment:
  // "/wellness/products/12345678?a=1" opens the screen with 12345678. Seven digits or a further
  // segment leave it a page of the site.
  const barcode = /^\/wellness\/products\/(\d{8,14})\/?(?:[?#].*)?$/s.exec(path)?.[1];
  return barcode
    ? { kind: "route", pathname: "/wellness/result/[barcode]", params: { barcode, kind: "manual" } }
    : { kind: "site", path };
}

/** The start of a longer text on one line, cut between words where that leaves more than half of it. */
export function snippet(text: string | null | undefined, max = MESSAGE_SNIPPET): string | null {
  const line = onOneLine(text ?? "");
  if (line.length <= max) return line || null;
  const start = textStart(line, max);
  // With max 70 a last space at 60 cuts there; one at 20, or none (-1), isn't past 35, so the cut
  // stays inside the word rather than losing most of the text.
  const lastSpace = start.lastIndexOf(" ");
  return `${(lastSpace > max / 2 ? start.slice(0, lastSpace) : start).trim()}…`;
}

export function serviceLabel(key: string): string {
  return PORTAL_SERVICE_LABELS.get(key) ?? key;
}

/**
 * SearchFindings tests for null to leave the note out.
 */
export function unavailableNote(labels: readonly string[]): string | null {
  if (labels.length === 0) return null;
  return `Не успели ответить: ${labels.join(", ")}. Повторите поиск чуть позже — там могло найтись ещё.`;
}
