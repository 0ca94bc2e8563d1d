import { useEffect, useEffectEvent, useRef, useState } from "react";

import {
  firstUnseen,
  runsOnTimer,
  shouldMarkViewed,
  statusDurationMs,
  stepStatus,
  type StatusPosition,
} from "./status-rules";
import type { ChatStatus, StatusApi, StatusAuthor } from "./statuses-api";

import { ApiError } from "@/shell/api/api-client";
import { screenErrorText } from "@/shell/api/error-text";
import { unlessArrived } from "@/shell/api/send-once";
import { createStore, type ReadableStore } from "@/shell/store";
import { tellFailure } from "@/shell/use-late-failure";
import { useSingleAction } from "@/shell/use-single-action";

const TICK_MS = 100;

type Options = {
  authors: readonly StatusAuthor[];
  startAuthor: number;
  /** The member. */
  viewerId: string;
  statusApi: StatusApi;
  /** What is shown stands still: the member holds it, or does something else. */
  held: boolean;
  /** Nothing goes on by itself: the member has to hear it first. */
  waitsForMember: boolean;
  onClose: () => void;
  onChanged: () => void;
};

export type StatusPlayback = {
  position: StatusPosition;
  author: StatusAuthor | undefined;
  /** None of an author without any. */
  status: ChatStatus | undefined;
  own: boolean;
  /** How much of the status has been shown, from 0 to 1. */
  progress: ReadableStore<number>;
  /** Why the last deletion failed. */
  error: string | null;
  deleting: boolean;
  step: (direction: 1 | -1) => void;
  /** The picture is there: its time begins. */
  showed: () => void;
  clipPlayed: (fraction: number) => void;
  clipEnded: () => void;
  remove: (status: ChatStatus, onSettled: () => void) => void;
  close: () => void;
};

/** Shows statuses one after the other, and tells the server which ones were seen. */
export function useStatusPlayback({
  authors,
  startAuthor,
  viewerId,
  statusApi,
  held,
  waitsForMember,
  onClose,
  onChanged,
}: Options): StatusPlayback {
  const [position, setPosition] = useState<StatusPosition>(() => {
    const first = authors[startAuthor];
    return { author: startAuthor, status: first ? firstUnseen(first) : 0 };
  });
  const [restarts, setRestarts] = useState(0);
  const [pictureShown, setPictureShown] = useState(false);
  const [error, setError] = useState<string | null>(null);
  const [progress] = useState(() => createStore(0));
  const deletion = useSingleAction();
  const session = useRef({ reported: new Set<string>(), onTheWay: 0, changed: false, over: false });

  const author = authors[position.author];
  const status = author?.statuses[position.status];
  const own = author?.user.id === viewerId;

  function close(): void {
    if (session.current.over) return;
    session.current.over = true;
    if (session.current.changed) onChanged();
    onClose();
  }

  function step(direction: 1 | -1): void {
    if (session.current.over) return;
    const next = stepStatus(authors, position, direction);
    if (!next && direction === 1) return close();
    if (next) {
      setPosition(next);
      setPictureShown(false);
      setError(null);
    }
    progress.set(0);
    setRestarts((count) => count + 1);
  }

  async function report(id: string): Promise<void> {
    const { reported } = session.current;
    reported.add(id);
    session.current.changed = true;
    session.current.onTheWay += 1;
    await statusApi.view(id).catch(() => undefined);
    session.current.onTheWay -= 1;
    // On a slow line the rings were loaded again too early, while this one still counted as unseen.
    if (session.current.over && session.current.onTheWay === 0) onChanged();
  }

  const reportShown = useEffectEvent((shown: ChatStatus) => {
    if (shouldMarkViewed(shown, own, session.current.reported)) void report(shown.id);
  });
  useEffect(() => {
    if (status) reportShown(status);
  }, [status]);

  const stepOn = useEffectEvent(() => step(1));
  const runs = !held && !waitsForMember && (pictureShown || !status?.media);
  useEffect(() => {
    if (!status || !runs || !runsOnTimer(status)) return;
    const duration = statusDurationMs(status);
    const startedAt = performance.now() - progress.get() * duration;
    const timer = setInterval(() => {
      const fraction = (performance.now() - startedAt) / duration;
      if (fraction < 1) return progress.set(fraction);
      clearInterval(timer);
      stepOn();
    }, TICK_MS);
    return () => clearInterval(timer);
  }, [status, runs, restarts, progress]);

  useEffect(() => {
    const { current } = session;
    return () => {
      current.over = true;
    };
  }, []);

  async function removeNow({ id }: ChatStatus): Promise<void> {
    await statusApi.remove(id).catch((failure: unknown) => {
      // Its day is over, or an earlier answer was lost.
      if (!(failure instanceof ApiError && failure.status === 404)) throw failure;
    });
  }

  async function remove(removed: ChatStatus, onSettled: () => void): Promise<void> {
    try {
      await unlessArrived(removeNow(removed), () => removeNow(removed));
    } catch (failure) {
      const source = "components/chat/statuses/status-viewer";
      const message = screenErrorText(source, failure, "Не удалось удалить статус");
      onSettled();
      if (session.current.over) tellFailure("Статус не удалён", failure, message);
      else setError(message);
      return;
    }
    onSettled();
    // The member may have closed the viewer meanwhile, and opened another one.
    if (session.current.over) return onChanged();
    session.current.changed = true;
    close();
  }

  return {
    position,
    author,
    status,
    own,
    progress,
    error,
    deleting: deletion.busy,
    step,
    showed: () => setPictureShown(true),
    clipPlayed: progress.set,
    clipEnded: () => {
      if (!waitsForMember) step(1);
    },
    remove: (removed, onSettled) => deletion.run(() => remove(removed, onSettled)),
    close,
  };
}
