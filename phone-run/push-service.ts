import { createParser } from "eventsource-parser";

import type { TestPortal } from "@/e2e/test-portal";

import { PUSH_TOKEN } from "./library-modules";
import { partsOf } from "./network";
import type { Phone } from "./phone";

/** From here on the phone receives what the portal sends to the member's devices. */
export async function connectPushes(portal: TestPortal, member: string, phone: Phone): Promise<void> {
  await portal.as(member, "POST", "/notifications/devices", { token: PUSH_TOKEN });
  const pushes = await fetch(`${portal.origin}/demo/pushes?token=${PUSH_TOKEN}`);
  const { feed } = createParser({ onEvent: ({ data }) => phone.receive(JSON.parse(data)) });
  const read = async () => {
    for await (const part of partsOf(pushes)) feed(Buffer.from(part).toString());
  };
  // Ends with the portal.
  read().catch(() => undefined);
}
