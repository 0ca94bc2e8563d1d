import type { ChatConversation } from "@/chat/records";

type Room = Pick<ChatConversation, "kind" | "companion" | "canWrite">;

export function showCallButtons({ kind, companion }: Room): boolean {
  return kind === "direct" && Boolean(companion);
}

export function canStartCall(room: Room): boolean {
  return showCallButtons(room) && room.canWrite;
}
