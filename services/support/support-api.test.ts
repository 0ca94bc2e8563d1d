/*
 * Runs the support API through the real API client against a small server in memory, to show that
 * creating a ticket makes exactly one, whatever happens to the answers. serverOf keeps the
 * tickets, takes the fate of each request from a queue and records the methods sent. The tests
 * compare that record and the number of tickets with what create resolves or rejects with. A
 * successful create reads the list, posts, and reads the list again for the new id.
 */
import { createSupportApi, type CreateSupportTicketRequest } from "./support-api";

import { createApiClient, FormerMemberError } from "@/shell/api/api-client";

const REQUEST: CreateSupportTicketRequest = {
  subject: "Не открывается переписка",
  category: "technical",
  message: "Текст",
};

/**
 * "never arrives" fails before the ticket is stored, "is lost" after it. To the caller both are
 * the same network error. A number is a status answered without storing anything.
 */
type Answer = "arrives" | "is lost" | "never arrives" | 429 | 503;

/** A member's tickets on the server, and what happens to each request in turn. */
function serverOf({
  lists = [],
  posts = [],
  signInMark = () => 1,
}: {
  lists?: Answer[];
  posts?: Answer[];
  signInMark?: () => number;
}) {
  // The old ticket has the subject and category of REQUEST, so a new one can be told from it by
  // its id alone.
  const tickets = [{ id: "old", number: 1, status: "closed", ...REQUEST }];
  const sent: string[] = [];
  const api = createApiClient({
    baseUrl: "https://portal.test",
    session: {
      getAccessToken: async () => "token",
      refresh: async () => ({ kind: "unavailable" }),
      signInMark,
    },
    async fetchImpl(_url, { method, body }) {
      sent.push(method ?? "GET");
      // Lists and posts have queues of their own. Once a queue is used up, its requests arrive.
      const answer = (method === "POST" ? posts : lists).shift() ?? "arrives";
      if (typeof answer === "number") return { status: answer, text: async () => "{}" };
      if (answer === "never arrives") throw new TypeError("Network request failed");
      let reply: unknown = { items: [...tickets].reverse(), openCount: 1 };
      if (method === "POST") {
        const number = tickets.length + 1;
        tickets.push({ id: `new-${number}`, number, status: "open", ...JSON.parse(String(body)) });
        reply = { number };
      }
      // Has to come after the push: the ticket exists by now, and just the answer goes missing.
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

// The ids of the former tickets must be known before the post. Without them a lost answer could
// later be matched with an old ticket.
test("nothing is sent while the list can't be read", async () => {
  const { support, sent } = serverOf({ lists: [503] });
  await expect(support.create(REQUEST)).rejects.toMatchObject({ status: 503 });
  expect(sent).toEqual(["GET"]);
});

test("a ticket is never made in the name of who signs in meanwhile", async () => {
  let signIn = 1;
  const { support, sent } = serverOf({ signInMark: () => signIn });
  const created = support.create(REQUEST);
  // The mark changes while create is still under way, after it was called for the first member.
  // The list request has gone out, but the post must not follow.
  signIn = 2;
  await expect(created).rejects.toBeInstanceOf(FormerMemberError);
  expect(sent).toEqual(["GET"]);
});

test("once the ticket is made, nothing can fail any more", async () => {
  // The second list request is the search for the new id. Its failure leaves the id null, while
  // the number comes from the post's own answer.
  const { support } = serverOf({ lists: ["arrives", 503] });
  await expect(support.create(REQUEST)).resolves.toEqual({ number: 2, id: null });
});

// After a lost answer the list shows the new ticket, so the same create still succeeds. A post
// that never arrived or was refused leaves nothing to find, so that try fails and the next one
// posts again.
test.each<{ posts: Answer[]; failures: number }>([
  { posts: ["is lost"], failures: 0 },
  { posts: ["never arrives", "is lost"], failures: 1 },
  { posts: [429, 503], failures: 2 },
])("after $posts there is one ticket", async ({ posts, failures }) => {
  const { support, tickets } = serverOf({ posts });
  for (let tries = 0; tries < failures; tries += 1) await expect(support.create(REQUEST)).rejects.toThrow();
  await expect(support.create(REQUEST)).resolves.toMatchObject({ number: 2, id: "new-2" });
  expect(tickets).toHaveLength(2);
});

test("old tickets that can't be read keep no new one from being sent", async () => {
  const { support, tickets } = serverOf({});
  jest.spyOn(console, "warn").mockImplementation();
  // The empty id makes the ticket unreadable. Replacing it in place keeps one ticket on the
  // server, so the new one still gets number 2.
  tickets.splice(0, 1, { ...REQUEST, id: "", number: 1, status: "closed" });
  await expect(support.listMine()).rejects.toThrow();
  await expect(support.create(REQUEST)).resolves.toEqual({ number: 2, id: "new-2" });
});
