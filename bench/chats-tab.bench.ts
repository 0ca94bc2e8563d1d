import { type Figure, growth } from "./figures";
import { openTime } from "./open-time";

import { isRecord } from "@/demo-portal/server/exchange";
import { TestApp } from "@/e2e/test-app";

const FEW = 100;
const MANY = 2000;

export async function measure(): Promise<Figure[]> {
  const seeded = await TestApp.start();
  const others = await countConversations(seeded);
  await seeded.close();
  const few = await startWith(FEW - others);
  const many = await startWith(MANY - others);
  return [{ what: `Start to ${FEW} and ${MANY} conversations`, value: growth(few, many) }];
}

/** From opening the page to the conversation at the top. */
async function startWith(members: number): Promise<number> {
  const app = await TestApp.start({ members });
  const time = await openTime(app, '[role="button"][aria-label^="Новости Talinkora"]');
  await app.close();
  return time;
}

async function countConversations(app: TestApp): Promise<number> {
  const reply = await app.as("anna", "GET", "/chat/conversations");
  if (!isRecord(reply) || !Array.isArray(reply.conversations)) throw new Error("Anna has no conversations");
  return reply.conversations.length;
}
