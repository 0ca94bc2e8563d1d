/*
 * Checks that createSupportApi makes one ticket of a request even when answers get lost. serverOf
 * plays a server in memory: it keeps the tickets, notes each method in `sent` and takes the fate
 * of each request from two queues. create lists, posts and lists again, so `sent` and `tickets`
 * show how far it came.
 */
import { createSupportApi, type CreateSupportTicketRequest } from "./support-api";

import { createApiClient } from "@/shell/api/api-client";

const REQUEST: CreateSupportTicketRequest = {
  subject: "Не открывается переписка",
  category: "technical",
  message: "Текст",
};

/**
 * "is lost" means that the server did its work but the answer didn't come back; "never arrives"
 * means that it did nothing. The client gets the same TypeError for both.
 */
type Answer = "arrives" | "is lost" | "never arrives" | 429 | 503;

/** A member's tickets on the server, and what happens to each request in turn. */
function serverOf({ lists = [], posts = [] }: { lists?: Answer[]; posts?: Answer[] }) {
  // The old ticket has the same texts as REQUEST, so a match by subject and category alone would
  // take it for the new one.
  const tickets = [{ id: "old", number: 1, status: "closed", ...REQUEST }];
  const sent: string[] = [];
  const api = createApiClient({
    baseUrl: "https://portal.test",
    session: { getAccessToken: async () => "token", refresh: async () => ({ kind: "unavailable" }) },
    async fetchImpl(_url, { method, body }) {
      sent.push(method ?? "GET");
      // shift() empties the test's own array, and a request beyond its end simply arrives.
      const answer = (method === "POST" ? posts : lists).shift() ?? "arrives";
      if (typeof answer === "number") return { status: answer, text: async () => "{}" };
      // This must stay above the push and "is lost" below it; that order is all that sets the two
      // apart.
      if (answer === "never arrives") throw new TypeError("Network request failed");
      let reply: unknown = { items: [...tickets].reverse(), openCount: 1 };
      if (method === "POST") {
        const number = tickets.length + 1;
        tickets.push({ id: `new-${number}`, number, status: "open", ...JSON.parse(String(body)) });
        reply = { number };
      }
      if (answer === "is lost") throw new TypeError("Network request failed");
      return { status: 200, text: async () => JSON.stringify(reply) };
    },
  });
  return { support: createSupportApi(api), tickets, sent };
}

test("a new ticket is found among the member's by its number", async () => {
  const { support, sent } = serverOf({});
  await expect(support.create(REQUEST)).resolves.toEqual({ number: 2, id: "new-2" });
  expect(sent).toEqual(["GET", "POST", "GET"]);
});

test("nothing is sent while the list can't be read", async () => {
  const { support, sent } = serverOf({ lists: [503] });
  // Without the list from before, create couldn't tell a new ticket from an old one later, so it
  // stops ahead of the POST.
  await expect(support.create(REQUEST)).rejects.toMatchObject({ status: 503 });
  expect(sent).toEqual(["GET"]);
});

test("once the ticket is made, nothing can fail any more", async () => {
  const { support } = serverOf({ lists: ["arrives", 503] });
  await expect(support.create(REQUEST)).resolves.toEqual({ number: 2, id: null });
});

test.each<{ posts: Answer[] }>([
  { posts: ["is lost"] },
  { posts: ["never arrives"] },
  { posts: ["never arrives", "is lost"] },
  { posts: [429] },
])("after $posts the next try brings the one ticket", async ({ posts }) => {
  const { support, tickets } = serverOf({ posts });
  // With ["never arrives", "is lost"] this runs twice: the first try makes nothing, the second
  // makes ticket 2. The try after it finds "new-2" in the list and posts nothing.
  while (posts.length > 0) await expect(support.create(REQUEST)).rejects.toThrow();
  await expect(support.create(REQUEST)).resolves.toEqual({ number: 2, id: "new-2" });
  expect(tickets).toHaveLength(2);
});

test("a text that was changed after a lost answer goes out", async () => {
  const { support, tickets } = serverOf({ posts: ["is lost"] });
  await expect(support.create(REQUEST)).rejects.toThrow();
  // Another message makes another key, so "new-2" counts as a ticket from before and isn't taken
  // for this one, though subject and category match.
  await support.create({ ...REQUEST, message: "Текст подробнее" });
  expect(tickets.at(-1)).toMatchObject({ message: "Текст подробнее" });
});
