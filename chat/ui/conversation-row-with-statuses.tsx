/*
 * Gives a conversation's row the status ring of its companion, if the statuses are provided and
 * there is a companion; otherwise the row is drawn plain.
 */
import type { ChatConversation } from "../records";
import { ConversationRow } from "./conversation-row";

import { useChatsStatuses, type SharedChatsStatuses } from "@/people/statuses/chats-statuses";
import { partOf, useStore } from "@/shell/store";

type Props = { conversation: ChatConversation; onPress: (id: string) => void };

/** A row of the chats tab. It is drawn again only when its own ring changes. */
export function ConversationRowWithStatuses(props: Props) {
  const statuses = useChatsStatuses();
  const companionId = props.conversation.companion?.id;
  return statuses && companionId !== undefined ? (
    <RingedRow {...props} companionId={companionId} statuses={statuses} />
  ) : (
    <ConversationRow {...props} />
  );
}

type RingedProps = Props & { companionId: string; statuses: SharedChatsStatuses };

/**
 * A component of its own, because a hook can't be called under a condition.
 */
function RingedRow({ companionId, statuses: { rings, openUser }, ...props }: RingedProps) {
  // Listens to one entry of the map, not to the whole map. An id that isn't known gives null.
  const ring = useStore(partOf(rings, (known) => known.get(companionId) ?? null));
  return <ConversationRow {...props} ring={ring} onStatusesPress={openUser} />;
}
