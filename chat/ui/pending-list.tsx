import { LoadFailure } from "@/shell/ui/load-failure";
import { ChatListSkeleton } from "@/shell/ui/skeletons";

type Props = { error: string | null; retrying: boolean; onRetry: () => void };

/** In the place of a list that has not loaded yet. */
export function PendingList({ error, retrying, onRetry }: Props) {
  return error === null ? (
    <ChatListSkeleton />
  ) : (
    <LoadFailure message={error} retrying={retrying} onRetry={onRetry} />
  );
}
