/*
 * Holds the edited fields of a conversation and sends them on save. Progress goes from editing to
 * saving to saved, falls back to editing when the request fails, and returns there when a field
 * changes. The error text is kept apart from it: the next save clears or replaces it, typing
 * doesn't.
 */
import { useRef, useState } from "react";

import { createChatApi } from "../chat-api";
import type { ChatConversation, ConversationUpdate } from "../records";
import { buildConversationUpdate } from "./conversation-members";

import { useSession } from "@/shell/session/session-context";
import { confirmTap } from "@/shell/ui/haptics";
import { useFailureText } from "@/shell/use-late-failure";

/** The title, description and visibility of a group or channel, as the member changes them. */
export function useConversationEdit({ id, title, description, visibility }: ChatConversation) {
  const chat = createChatApi(useSession().api);
  // Taken from the conversation on the first render only, so a later value of it doesn't overwrite
  // what is being typed.
  const [fields, setFields] = useState<ConversationUpdate>({
    title,
    description: description ?? "",
    visibility: visibility ?? "private",
  });
  // A ref changes at once, whereas progress is seen only after a render, so two quick presses
  // can't send two requests.
  const sending = useRef(false);
  const [progress, setProgress] = useState<"editing" | "saving" | "saved">("editing");
  const [error, setError] = useState<string | null>(null);
  const failureText = useFailureText("app/chat/members/[id]");

  const save = async () => {
    if (sending.current) return;
    if (!fields.title.trim()) {
      setError("Название не может быть пустым");
      return;
    }
    confirmTap();
    sending.current = true;
    setProgress("saving");
    setError(null);
    const request = chat.updateConversation(id, buildConversationUpdate(fields));
    const failure = await failureText(request, "Не получилось сохранить");
    setError(failure);
    setProgress(failure === null ? "saved" : "editing");
    sending.current = false;
  };

  return {
    fields,
    change: (part: Partial<ConversationUpdate>) => {
      setFields((current) => ({ ...current, ...part }));
      setProgress("editing");
    },
    saving: progress === "saving",
    saved: progress === "saved",
    error,
    save: () => void save(),
  };
}
