import { useEffect, useState } from "react";

import { createConferenceApi } from "./conference-api";
import { conferenceActionNote, type ConferenceAction } from "./conference-panel-view";
import type { ConferenceRoom } from "./conference-records";
import { shareConference } from "./share-conference";

import { screenErrorText } from "@/shell/api/error-text";
import { unlessArrived } from "@/shell/api/send-once";
import { useSession } from "@/shell/session/session-context";
import { confirmTap } from "@/shell/ui/haptics";
import { useLateFailure } from "@/shell/use-late-failure";
import { useSingleAction } from "@/shell/use-single-action";

const SCREEN = "app/conference/[id]";

/** A conference's link, and what is done with it. */
export function useConferencePanel(id: string) {
  const { api } = useSession();
  const [room, setRoom] = useState<ConferenceRoom | null>(null);
  const [error, setError] = useState<string | null>(null);
  const [note, setNote] = useState<string | null>(null);
  const { busy, run } = useSingleAction();
  const tellLate = useLateFailure("Ссылка конференции не изменилась");

  useEffect(() => {
    if (id === "") return;
    let awaited = true;
    createConferenceApi(api)
      .room(id)
      .then(
        (loaded) => awaited && setRoom(loaded),
        (failure: unknown) => awaited && setError(screenErrorText(SCREEN, failure, "Ссылка не открылась")),
      );
    return () => {
      awaited = false;
    };
  }, [api, id]);

  /** The work says what came of it; null when that is nothing. */
  const act = (work: () => Promise<ConferenceAction | null>) =>
    run(async () => {
      confirmTap();
      setError(null);
      setNote(null);
      try {
        const done = await work();
        setNote(done && conferenceActionNote(done));
      } catch (failure) {
        const text = screenErrorText(SCREEN, failure, "Не получилось");
        setError(text);
        tellLate(failure, text);
      }
    });
  const change = (action: "revoke" | "rotate") => async () => {
    const conferences = createConferenceApi(api);
    const look = async () => {
      const now = await conferences.room(id);
      const isDone = action === "revoke" ? now.state === "revoked" : now.url !== room?.url;
      return isDone ? now : null;
    };
    setRoom(await unlessArrived(conferences[action](id), look));
    return action === "revoke" ? "revoked" : "rotated";
  };

  return {
    room,
    error,
    note,
    busy,
    share: (url: string) => act(() => shareConference(url)),
    revoke: () => act(change("revoke")),
    rotate: () => act(change("rotate")),
  };
}
