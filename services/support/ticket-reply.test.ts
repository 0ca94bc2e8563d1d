/*
 * Checks that a reply whose answer was lost is not posted twice. The fake server can store a reply
 * and still fail, so the sender has to look in the thread to learn what happened. The first test
 * uses a sender directly; the second goes through the senders kept by ticket and clears the field
 * while a reply is on its way.
 */
import type { SupportThread } from "./support-api";
import { beginReplyAnew, createReplySender, replySenderOf } from "./ticket-reply";

/**
 * Ids follow the position, so earlier messages keep theirs when a body is added, and the added one
 * gets an id not seen before.
 */
const threadOf = (...bodies: string[]): SupportThread => ({
  id: "t1",
  number: 1,
  subject: "Тема",
  status: "open",
  category: "other",
  createdAt: "",
  lastMessageAt: "",
  firstResponseAt: null,
  messages: bodies.map((body, index) => ({
    id: `m${index}`,
    authorType: "user",
    authorName: null,
    body,
    createdAt: "",
  })),
});

test.each([
  { arrived: true, posted: 1 },
  { arrived: false, posted: 2 },
])(
  "a reply stands in the thread once, whether it had arrived ($arrived) or not",
  async ({ arrived, posted }) => {
    // The same words were said before, which proves nothing.
    const bodies = ["Спасибо"];
    let posts = 0;
    const send = createReplySender(
      {
        get: async () => threadOf(...bodies),
        async reply(_id, body) {
          posts += 1;
          // The first post is stored just when the case says it arrived, but fails either way. A
          // later one is stored and answered.
          if (posts > 1 || arrived) bodies.push(body);
          if (posts === 1) throw new TypeError("Network request failed");
          return threadOf(...bodies);
        },
      },
      "t1",
    );
    // Taken before sending, so it holds m0 alone. A second "Спасибо" with the id m1 is thereby
    // known to be the new reply.
    const shown = threadOf(...bodies);
    // When nothing had arrived, the first try fails and the member sends again, which makes two
    // posts. Otherwise the reply is found in the thread and one post is enough.
    if (!arrived) await expect(send("Спасибо", shown)).rejects.toThrow();
    await expect(send("Спасибо", shown)).resolves.toEqual(threadOf("Спасибо", "Спасибо"));
    expect(posts).toBe(posted);
  },
);

test("a reply on its way is not forgotten because its field is emptied meanwhile", async () => {
  const bodies: string[] = [];
  // While offline the thread can't be read either, so the sender can't learn that its reply was
  // stored and has to fail.
  let isOnline = false;
  const support = {
    async get() {
      if (!isOnline) throw new TypeError("Network request failed");
      return threadOf(...bodies);
    },
    async reply(_id: string, body: string) {
      bodies.push(body);
      throw new TypeError("Network request failed");
    },
  };
  const sending = replySenderOf(support, "t2")("Спасибо", threadOf());
  // Drops the ticket's sender in mid-flight. The failure must put the same one back, because it
  // alone remembers the reply that may have arrived.
  beginReplyAnew("t2");
  await expect(sending).rejects.toThrow();
  isOnline = true;
  // Now the thread can be read, and the reply is found there. A fresh sender would have posted it
  // again.
  await replySenderOf(support, "t2")("Спасибо", threadOf());
  expect(bodies).toEqual(["Спасибо"]);
});
