import { useEffect } from "react";

import { askForConversations, forgetEarlyConversations } from "@/chat/early-conversations";
import { useSession } from "@/shell/session/session-context";
import { tokenAuthority } from "@/shell/session/token-authority";
import { useChatStream } from "@/shell/stream/chat-stream-context";

/** Most members begin with their chats: on a weak connection these shouldn't wait for the member's record. */
export function useEarlyConversations(): void {
  const { api, signInMark } = useSession();
  const stream = useChatStream();
  useEffect(() => {
    // After the member's record, which all screens wait for and which is small.
    const turn = setTimeout(async () => {
      const token = await tokenAuthority.getAccessToken();
      if (token !== null) askForConversations({ api, signInMark });
    }, 0);
    // What happens from then on reaches a list that is open already, and no early answer.
    const stopListening = stream.onFirstOpen(forgetEarlyConversations);
    return () => {
      clearTimeout(turn);
      stopListening();
    };
  }, [api, signInMark, stream]);
}
