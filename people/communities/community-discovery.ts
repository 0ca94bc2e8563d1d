import type { DiscoverItem } from "@/chat/records";
import { withPlural } from "@/shell/text/plural";

type DiscoveredConversation = DiscoverItem["conversation"];

export function markJoined(items: readonly DiscoverItem[], conversationId: string): DiscoverItem[] {
  return items.map((item) => (item.conversation.id === conversationId ? { ...item, joined: true } : item));
}

export function discoverSubtitle({
  kind,
  membersCount,
}: Pick<DiscoveredConversation, "kind" | "membersCount">): string {
  return kind === "channel"
    ? `Канал · ${withPlural(membersCount, "подписчик", "подписчика", "подписчиков")}`
    : `Группа · ${withPlural(membersCount, "участник", "участника", "участников")}`;
}

export function discoverActionLabel(kind: DiscoveredConversation["kind"]): string {
  return kind === "channel" ? "Подписаться" : "Вступить";
}
