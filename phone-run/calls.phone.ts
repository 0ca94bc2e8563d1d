import assert from "node:assert/strict";
import { setTimeout } from "node:timers/promises";

import { isRecord } from "@/demo-portal/server/exchange";
import type { TestPortal } from "@/e2e/test-portal";

import { phoneTest } from "./phone-test";
import { connectPushes } from "./push-service";

async function callAnna(portal: TestPortal): Promise<string> {
  const call = await portal.as("ivan", "POST", "/chat/calls", { conversationId: "anna-ivan", kind: "audio" });
  return isRecord(call) ? String(call.id) : "";
}

phoneTest(
  "a call rings without a screen, and declining it reaches the portal",
  "anna",
  async (phone, portal) => {
    await connectPushes(portal, "anna", phone);
    const callId = await callAnna(portal);
    await phone.rings(callId);
    await phone.startTask("TalinkoraCallDecline", { callId });
    await portal.request("POST", `/chat/calls/${callId}/decline`);
    await phone.rings(null);
    await phone.open();
    await phone.sees("Чаты");
  },
);

phoneTest("a call that was answered can be ended without a screen", "anna", async (phone, portal) => {
  const callId = await callAnna(portal);
  await portal.as("anna", "POST", `/chat/calls/${callId}/accept`);
  const talk = phone.startTask("TalinkoraCallTalk", { callId }).then(() => "over");
  await phone.startTask("TalinkoraCallHangup", { callId });
  await portal.request("POST", `/chat/calls/${callId}/end`);
  assert.equal(await Promise.race([talk, setTimeout(100, "goes on")]), "goes on");
});

phoneTest("an open app shows who calls", "anna", async (phone, portal) => {
  await phone.open();
  const callId = await callAnna(portal);
  await phone.sees("Ответить");
  await phone.follow(`/call/${callId}`);
  assert.equal(phone.route, "call/[id]");
  await phone.sees("Иван Петров");
});

phoneTest("a member starts a group call and leaves it", "anna", async (phone) => {
  await phone.open();
  await phone.follow("/chat/thursday");
  await phone.press("Групповой звонок");
  await phone.sees("Хозяин звонка");
  assert.equal(phone.route, "group-call/[id]");
  await phone.press("Выйти из звонка");
  await phone.sees("Звонок завершён");
});
