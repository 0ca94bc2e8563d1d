import { useState } from "react";

import { swipeOutboxOf, type SwipeOutbox } from "./swipe-outbox";

import { useSession } from "@/shell/session/session-context";

export function useSwipeOutbox(): SwipeOutbox {
  const session = useSession();
  const [outbox] = useState(() => swipeOutboxOf(session));
  return outbox;
}
