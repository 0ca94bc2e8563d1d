import { formatChatStamp } from "./chat-formatting";

import { useEachMinute } from "@/shell/use-each-minute";

/** On a screen that stays open, today's hour becomes yesterday. */
export function useChatStamp(time: string | null | undefined): string {
  return useEachMinute(() => formatChatStamp(time));
}
