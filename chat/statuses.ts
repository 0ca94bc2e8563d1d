/** What a screen reader says of the ring that opens someone's statuses. */
export function statusA11yLabel(name: string, unseen: number): string {
  return `Статусы: ${name}${unseen > 0 ? `, новых ${unseen}` : ""}`;
}
