import { useEffect, useState, type PropsWithChildren } from "react";

import { ChatsStatusesContext, type ChatsStatuses, type SharedChatsStatuses } from "../chats-statuses";
import { useStatusViewer } from "./use-status-viewer";

import type { ChatConversation } from "@/chat/records";
import { useConnectivityChange } from "@/shell/connectivity/use-connectivity";
import { useSession } from "@/shell/session/session-context";
import { useInView } from "@/shell/use-app-in-front";

type Props = PropsWithChildren<{
  statuses: ChatsStatuses;
  /** None while they haven't come. */
  conversations: readonly ChatConversation[] | null;
}>;

/** Brings the chats tab the rings of its rows, and the viewer that they open. */
export function ChatsStatusesProvider({ statuses, conversations, children }: Props) {
  const { rings, reload, statusApi } = statuses;
  const { user } = useSession();
  const { openUser, viewer } = useStatusViewer({
    statusApi,
    viewerId: user?.id ?? "",
    onChanged: reload,
  });

  const inView = useInView();
  useEffect(() => {
    if (inView) void rings.load();
  }, [inView, rings]);
  useEffect(() => {
    if (conversations) rings.follow(conversations);
  }, [conversations, rings]);

  // Without a connection they failed, and nothing on the screen offers to repeat that.
  useConnectivityChange((previous, current) => {
    if (previous === "offline" && current === "online") reload();
  });

  const [shared] = useState<SharedChatsStatuses>(() => ({
    ...statuses,
    async openUser(userId) {
      // The last of them may be a day old by now.
      if (!(await openUser(userId))) reload();
    },
  }));
  return (
    <ChatsStatusesContext value={shared}>
      {children}
      {viewer}
    </ChatsStatusesContext>
  );
}
