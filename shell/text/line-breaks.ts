/** Lets a line such as "12 минут · вчера" break between its parts only, behind the dot. */
export function brokenAtDots(line: string): string {
  return line.replaceAll(" ", "\u00a0").replaceAll("·\u00a0", "· ");
}
