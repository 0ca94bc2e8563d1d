import { useChatsStatuses, type ChatsStatuses } from "../chats-statuses";
import { StatusStrip } from "./status-strip";

import { useSession } from "@/shell/session/session-context";
import type { SessionUser } from "@/shell/session/session-user";
import { useStore } from "@/shell/store";

/** The strip as a section of the chats tab. */
export function ChatsStatusStrip() {
  const { user } = useSession();
  const statuses = useChatsStatuses();
  return user && statuses ? <MemberStrip user={user} statuses={statuses} /> : null;
}

function MemberStrip({ user, statuses }: { user: SessionUser; statuses: ChatsStatuses }) {
  return (
    <StatusStrip
      statusApi={statuses.statusApi}
      me={{ id: user.id, name: user.displayName, avatarUrl: user.avatarUrl }}
      reloadKey={useStore(statuses.reloadKey)}
      onChanged={statuses.reload}
    />
  );
}
