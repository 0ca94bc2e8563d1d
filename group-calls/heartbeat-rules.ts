/** A member whom the server hasn't heard of for 45 s is out of the call. */
export const GROUP_CALL_HEARTBEAT_MS = 15_000;
export const HEARTBEAT_MIN_GAP_MS = 10_000;
export const HEARTBEAT_FAILURES_BEFORE_LOST = 3;
export const HEARTBEAT_LOST_MESSAGE = "Связь с порталом пропала — вас вывели из звонка";

/** `lastAt` is null before the first heartbeat. */
export function heartbeatDue(lastAt: number | null, now: number, force = false): boolean {
  return force || lastAt === null || now - lastAt >= HEARTBEAT_MIN_GAP_MS;
}

/** Whether that many failures in a row mean that the server has given the member up. */
export function heartbeatLost(failures: number): boolean {
  return failures >= HEARTBEAT_FAILURES_BEFORE_LOST;
}
