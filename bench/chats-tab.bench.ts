import { type Figure, growth, medianOf } from "./figures";

import { isRecord } from "@/demo-portal/server/exchange";
import { TestApp } from "@/e2e/test-app";

const FEW = 100;
const MANY = 2000;
const RUNS = 5;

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
  const start = async () => {
    const page = await app.openMember("anna");
    const shown = await page.waitForFunction(
      () => document.querySelector('[role="button"][aria-label^="Новости Talinkora"]') && performance.now(),
    );
    const time = Number(await shown.jsonValue());
    await page.context().close();
    return time;
  };
  await start();
  const time = await medianOf(RUNS, start);
  await app.close();
  return time;
}

async function countConversations(app: TestApp): Promise<number> {
  const reply = await app.as("anna", "GET", "/chat/conversations");
  if (!isRecord(reply) || !Array.isArray(reply.conversations)) throw new Error("Anna has no conversations");
  return reply.conversations.length;
}
