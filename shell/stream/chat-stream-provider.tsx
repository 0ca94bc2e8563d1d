import { useEffect, useState, type PropsWithChildren } from "react";

import { createChatStream } from "./chat-stream";
import { ChatStreamContext } from "./chat-stream-context";

import { useSession } from "@/shell/session/session-context";

/** Keeps the one event stream open while a member is signed in. Events pass by without drawing anything. */
export function ChatStreamProvider({ children }: PropsWithChildren) {
  const { status, apiOrigin, cookieSession, getAccessToken, refreshAccessToken } = useSession();
  const [stream] = useState(createChatStream);
  const signed = status === "signed";

  useEffect(() => {
    if (!signed) return;
    return stream.start({ apiOrigin, cookieSession, getAccessToken, refreshAccessToken });
  }, [signed, stream, apiOrigin, cookieSession, getAccessToken, refreshAccessToken]);

  return <ChatStreamContext value={stream}>{children}</ChatStreamContext>;
}
