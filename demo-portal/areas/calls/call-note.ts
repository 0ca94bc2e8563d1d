/*
 * Leaves a message about a finished call in its conversation, written in the caller's name. A
 * missed or cancelled call arrives as news, and other outcomes arrive quietly.
 */
import { CALL_STATUS_LABEL, callDuration } from "@/calls/call-history";
import type { ChatCall } from "@/calls/call-records";

import type { Chat } from "../chat/chat-actions";
import type { StoredConversation } from "../chat/conversation-store";
import { EMPTY_ATTACHMENT } from "../chat/uploads";

/** The conversation tells of every call. Only one that the other side may not have noticed is news to them. */
export function noteCall(chat: Chat, conversation: StoredConversation, call: ChatCall): void {
  const { id, kind, status, caller, callee } = call;
  const isNews = status === "missed" || status === "cancelled";
  // Has to be read before posting, since the note itself may count as unread.
  const hasReadAll = chat.store.view(conversation, callee.id).unreadCount === 0;
  const outcome = callDuration(call) ?? CALL_STATUS_LABEL.get(status);
  const note = {
    ...EMPTY_ATTACHMENT,
    id: `note-${id}`,
    kind: "call",
    title: `${kind === "video" ? "Видеозвонок" : "Аудиозвонок"} · ${outcome}`,
    sourceService: "chat-call",
    sourceId: id,
  };
  chat.post(conversation, caller.id, { attachments: [note], isQuiet: !isNews });
  // A callee who had read everything stays at 0 unread after a declined call. Older unread
  // messages are left unread.
  if (!isNews && hasReadAll) chat.markRead(conversation, callee.id);
}
