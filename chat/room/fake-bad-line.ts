import type { UserRef } from "../records";
import type { Chance } from "./fake-chance";
import type { FakePortal } from "./fake-chat-portal";

import type { HttpOperation } from "@/shell/api/http";
import { createFakeStream } from "@/shell/live/fake-stream";

export const PORTAL_ORIGIN = "https://portal.test";
const SILENCE_LIMIT_MS = 30_000;

const wait = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

/** For tests: a phone's connection to the portal, which delays, loses and breaks things until it is mended. */
export function createBadLine(portal: FakePortal, me: UserRef, { upTo, in100 }: Chance) {
  const stream = createFakeStream();
  let isBad = true;
  let connection = { isUp: false, disconnect: () => {} };

  const http: HttpOperation = async (url, { method, body }) => {
    const startedAt = Date.now();
    const lose = async () => {
      // Some connections break, on others nothing is heard any more.
      await wait(in100(50) ? upTo(1000) : SILENCE_LIMIT_MS - (Date.now() - startedAt));
      throw new TypeError("Network request failed");
    };
    await wait(upTo(isBad ? 3000 : 100));
    if (isBad && in100(10)) await lose();
    if (isBad && in100(10)) return { status: 503, text: async () => "{}" };
    const input = typeof body === "string" ? JSON.parse(body) : {};
    const reply = portal.answer(me, method, url.slice(PORTAL_ORIGIN.length), input);
    const text = reply.body === undefined ? "" : JSON.stringify(reply.body);
    await wait(upTo(isBad ? 3000 : 100));
    if (isBad && in100(10)) await lose();
    return { status: reply.status, text: async () => text };
  };

  /** Events come late but in their order; those on their way when the stream breaks never come. */
  function openStream(): void {
    const own = { isUp: true, disconnect: () => {} };
    let lastAt = 0;
    own.disconnect = portal.connect(me.id, (event) => {
      const sent = JSON.stringify(event);
      lastAt = Math.max(lastAt, Date.now() + upTo(isBad ? 2000 : 100));
      setTimeout(() => own.isUp && stream.emit(JSON.parse(sent)), lastAt - Date.now());
    });
    connection = own;
  }

  async function breakStream(): Promise<void> {
    connection.isUp = false;
    connection.disconnect();
    const broken = connection;
    await wait(upTo(8000));
    if (connection !== broken) return;
    openStream();
    stream.resync();
  }

  setTimeout(() => {
    openStream();
    stream.open();
  }, upTo(3000));

  return {
    http,
    stream: stream.handle,
    breakStream: () => void (connection.isUp && breakStream()),
    mend() {
      isBad = false;
    },
  };
}
