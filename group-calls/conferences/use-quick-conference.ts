import { useNavigation } from "expo-router";
import { useState } from "react";

import type { ConferenceRoom } from "./conference-records";
import { createConferenceSender } from "./conference-sender";
import { shareConference } from "./share-conference";

import { screenErrorText } from "@/shell/api/error-text";
import { useSession } from "@/shell/session/session-context";
import { confirmTap } from "@/shell/ui/haptics";
import { useSingleAction } from "@/shell/use-single-action";

const SOURCE = "components/chat/quick-conference-row";

/** Opens conferences one after the other, and holds the latest one to send its link again. */
export function useQuickConference() {
  const navigation = useNavigation();
  const { api } = useSession();
  const [openConference] = useState(() => createConferenceSender(api));
  const [room, setRoom] = useState<ConferenceRoom | null>(null);
  const [error, setError] = useState<string | null>(null);
  const [copied, setCopied] = useState(false);
  const { busy, run } = useSingleAction();

  const share = async ({ url }: ConferenceRoom) => setCopied((await shareConference(url)) === "copied");

  const open = async () => {
    confirmTap();
    setError(null);
    setCopied(false);
    try {
      const opened = await openConference();
      setRoom(opened);
      // Whoever has gone on to something else finds the link here later.
      if (navigation.isFocused()) await share(opened);
    } catch (failure) {
      setError(screenErrorText(SOURCE, failure, "Не удалось открыть конференцию"));
    }
  };

  return {
    room,
    busy,
    error,
    /** The link went to the clipboard, for want of a share sheet. */
    copied,
    open: () => run(open),
    shareAgain: () => {
      if (room) void share(room);
    },
  };
}
