/*
 * Checks that both parsers match marks exactly, and that "comment" is a notification mark but no
 * task status.
 */
import { parseNotificationMark, parseTaskStatusMark } from "./notification-marks";

test.each([
  ["done", "done", "done"],
  ["comment", "comment", null],
  ["Done", null, null],
  [undefined, null, null],
])("%j is the mark %j and the task's status %j", (value, mark, status) => {
  expect(parseNotificationMark(value)).toBe(mark);
  expect(parseTaskStatusMark(value)).toBe(status);
});
