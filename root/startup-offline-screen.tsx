import { stalledCopy, type Connectivity } from "@/shell/connectivity/connectivity";
import { NoticeScreen } from "@/shell/ui/notice-screen";
import { RetryButton } from "@/shell/ui/retry-button";

type Props = { connectivity: Connectivity; retrying: boolean; onRetry: () => void };

/** Shown while restoring the member's sign-in takes too long. */
export function StartupOfflineScreen({ connectivity, retrying, onRetry }: Props) {
  return (
    <NoticeScreen {...stalledCopy(connectivity)}>
      <RetryButton onPress={onRetry} busy={retrying} />
    </NoticeScreen>
  );
}
