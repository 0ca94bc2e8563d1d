/*
 * Checks the summary line of a past call. Each row changes some fields of one finished audio call
 * and names the member who reads it, with `now` held at 18:00 on 4 November 2025.
 */
import { callSummaryLine } from "./call-history";
import type { PastCall } from "./call-records";

const anna = { id: "anna", name: "Анна", avatarUrl: null };
const boris = { id: "boris", name: "Борис", avatarUrl: null };
const now = new Date(2025, 10, 4, 18, 0);
/**
 * Built from local time, so 14:30 is expected in whatever time zone the tests run.
 */
const at = (hours: number, minutes: number, seconds = 0, day = 4) =>
  new Date(2025, 10, day, hours, minutes, seconds).toISOString();

const call: PastCall = {
  id: "7",
  conversationId: "42",
  kind: "audio",
  status: "ended",
  caller: anna,
  callee: boris,
  createdAt: at(14, 30),
  answeredAt: at(14, 31),
  endedAt: at(14, 33, 5),
};

// Answered at 14:31:00 and ended at 14:33:05 makes 125 s, hence "2 мин 05 с". An end before the
// answer reads as 0 s.
test.each<[Partial<PastCall>, string, string]>([
  [{ kind: "video" }, "anna", "исходящий · видео · завершён · 2 мин 05 с · 14:30"],
  [{ endedAt: at(14, 31, 45) }, "boris", "входящий · завершён · 45 с · 14:30"],
  [{ endedAt: at(14, 30) }, "boris", "входящий · завершён · 0 с · 14:30"],
  [{ status: "missed", answeredAt: null }, "boris", "входящий · пропущен · 14:30"],
  [{ status: "accepted", endedAt: null }, "", "входящий · разговор · 14:30"],
  [{ status: "redirected", answeredAt: null }, "anna", "исходящий · redirected · 14:30"],
  [
    { status: "cancelled", answeredAt: null, createdAt: at(23, 59, 0, 3) },
    "anna",
    "исходящий · отменён · 03.11.2025",
  ],
])("%j reads for %s", (changes, selfId, line) => {
  expect(callSummaryLine({ ...call, ...changes }, selfId, now)).toBe(line);
});
