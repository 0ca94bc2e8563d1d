import { useIsFocused } from "expo-router";
import { useEffect, useRef, useState, type ReactNode } from "react";

import { authorWithStatuses } from "../status-rules";
import type { StatusApi, StatusAuthor } from "../statuses-api";
import { FADE_MS, StatusViewer } from "./status-viewer";

export type StatusViewerHandle = {
  /** Shows these authors one after the other, beginning with the one at `start`. */
  open: (authors: readonly StatusAuthor[], start?: number) => void;
  /** False: there is nothing to see, or it can't be had now. It never rejects. */
  openUser: (userId: string) => Promise<boolean>;
  /** Stands anywhere in the screen. */
  viewer: ReactNode;
};

type Options = {
  statusApi: StatusApi;
  /** The member. */
  viewerId: string;
  /** Something was seen or deleted: what the screen shows of statuses is to be loaded again. */
  onChanged: () => void;
};

type Shown = {
  authors: readonly StatusAuthor[];
  start: number;
  leaving: boolean;
  opening: number;
};

/** The viewer of a screen that shows statuses. */
export function useStatusViewer({ statusApi, viewerId, onChanged }: Options): StatusViewerHandle {
  const [shown, setShown] = useState<Shown | null>(null);
  const openings = useRef(0);
  const inFront = useRef(false);
  const focused = useIsFocused();
  useEffect(() => {
    inFront.current = focused;
    return () => {
      inFront.current = false;
    };
  }, [focused]);

  const leaving = shown?.leaving ?? false;
  useEffect(() => {
    if (!leaving) return;
    const timer = setTimeout(() => setShown(null), FADE_MS);
    return () => clearTimeout(timer);
  }, [leaving]);

  function open(authors: readonly StatusAuthor[], start = 0): void {
    if (!authors[start]) return;
    openings.current += 1;
    setShown({ authors, start, leaving: false, opening: openings.current });
  }

  async function openUser(userId: string): Promise<boolean> {
    const asked = openings.current;
    const author = authorWithStatuses(await statusApi.ofUser(userId).catch(() => null));
    if (!author) return false;
    // The member may have gone on meanwhile, to another screen or to other statuses.
    if (inFront.current && openings.current === asked) open([author]);
    return true;
  }

  return {
    open,
    openUser,
    viewer: shown ? (
      <StatusViewer
        key={shown.opening}
        authors={shown.authors}
        startAuthor={shown.start}
        viewerId={viewerId}
        statusApi={statusApi}
        leaving={shown.leaving}
        onChanged={onChanged}
        onClose={() =>
          setShown((current) =>
            current?.opening === shown.opening ? { ...current, leaving: true } : current,
          )
        }
      />
    ) : null,
  };
}
