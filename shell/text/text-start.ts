/** Half a pair, what belongs to the sign before it, and the second of two flags' letters. */
const WITHIN_A_SIGN =
  /^(?:[^][\uDC00-\uDFFF\u200D\uFE0F\u20E3\u0300-\u036F]|\u200D|[^]\uD83C[\uDFFB-\uDFFF]|[\uDDE6-\uDDFF]\uD83C[\uDDE6-\uDDFF])/;

/** As much of the text as there is room for. It never ends within a sign: half an emoji would be shown as a broken one. */
export function textStart(text: string, max: number): string {
  if (text.length <= max) return text;
  let end = max;
  while (end > 0 && WITHIN_A_SIGN.test(text.slice(end - 1, end + 2))) end -= 1;
  return text.slice(0, end);
}
