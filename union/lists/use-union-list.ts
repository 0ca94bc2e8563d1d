import { useEffect, useEffectEvent, useRef, useState } from "react";

import { onCandidateNews, type CandidateNews } from "../candidate-news";
import { describeUnionError, isOutOfDate, reportUnionError } from "../union-api";

import { useReloadWhenOnline } from "@/shell/connectivity/use-connectivity";
import { createLoadedRecord, trackChange, type LoadedRecord, type LoadedState } from "@/shell/loaded-record";
import { useStore } from "@/shell/store";
import { useInView } from "@/shell/use-app-in-front";
import { useLateFailure } from "@/shell/use-late-failure";
import { useSingleAction } from "@/shell/use-single-action";

type Change<Data, Running> = {
  /** Whom it is about. */
  userId: string;
  /** Which button it was. */
  running: Running;
  send: () => Promise<void>;
  failure: string;
  /** What the change has made of the list, for when that can't be loaded anew. */
  outcome: (data: Data) => Data;
};

export type UnionList<Data, Running> = LoadedState<Data> & {
  refreshing: boolean;
  load: () => void;
  /** The same, with the indicator of a pull. */
  refresh: () => void;
  /** The one action that runs; until it has ended, all others are locked. */
  running: Running | null;
  locked: boolean;
  actionError: string | null;
  setActionError: (message: string | null) => void;
  act: (running: Running, action: () => Promise<void>, failure: string) => void;
  /** An action that lasts until the list shows what it has changed. */
  change: (change: Change<Data, Running>) => void;
};

/** People who are listed with something to do about each: loaded whenever the screen comes to the front. */
export function useUnionList<Data, Running>(
  fetch: () => Promise<Data>,
  failure: string,
  /** The list after what was done elsewhere; the same one where it makes no difference. */
  afterNews: (data: Data, news: CandidateNews) => Data,
): UnionList<Data, Running> {
  const focused = useInView();
  const [record] = useState(() => createLoadedRecord(fetch, (error) => describeUnionError(error, failure)));
  const state = useStore(record);
  const [refreshing, setRefreshing] = useState(false);
  const { busy: locked, run } = useSingleAction();
  const [running, setRunning] = useState<Running | null>(null);
  const [actionError, setActionError] = useState<string | null>(null);
  const tellLate = useLateFailure("Знакомства");
  /** Whom the latest change was about. */
  const subject = useRef<string | null>(null);

  const load = () => void record.load();
  useEffect(() => {
    if (focused) void record.load();
  }, [record, focused]);
  useReloadWhenOnline(state.error !== null, load);
  // Whether the list can be loaded anew or not.
  const hear = useEffectEvent((news: CandidateNews) => {
    const { data, loading } = record.get();
    // An answer given here shows with the load that follows it.
    const isOwn = locked && news.kind === "answered" && news.userId === subject.current;
    if (data === null || isOwn) return;
    const changed = afterNews(data, news);
    if (changed === data) return;
    record.take(changed);
    // That load may have been too early.
    if (loading) void record.load();
  });
  useEffect(() => onCandidateNews((news) => hear(news)), []);

  const refresh = async () => {
    setRefreshing(true);
    await loadToEnd(record);
    setRefreshing(false);
  };
  const act = (button: Running, action: () => Promise<void>, fallback: string) =>
    run(async () => {
      setRunning(button);
      setActionError(null);
      try {
        await action();
      } catch (error) {
        setActionError(describeUnionError(error, fallback));
      }
    });
  const change = ({ userId, running: button, send, failure: fallback, outcome }: Change<Data, Running>) =>
    act(
      button,
      async () => {
        subject.current = userId;
        try {
          await trackChange(send());
        } catch (error) {
          if (isOutOfDate(error)) void record.load();
          tellLate(error, reportUnionError(error, fallback));
          throw error;
        }
        await loadToEnd(record);
        const { data, error } = record.get();
        if (data !== null && error !== null) record.take(outcome(data));
      },
      fallback,
    );

  return {
    ...state,
    refreshing,
    load,
    refresh: () => void refresh(),
    running: locked ? running : null,
    locked,
    actionError,
    setActionError,
    act,
    change,
  };
}

/** Ends when no load runs any more: a later one may have overtaken this one. */
async function loadToEnd<Data>(record: LoadedRecord<Data>): Promise<void> {
  await record.load();
  while (record.get().loading) {
    await new Promise<void>((resolve) => {
      const stop = record.subscribe(() => {
        stop();
        resolve();
      });
    });
  }
}
