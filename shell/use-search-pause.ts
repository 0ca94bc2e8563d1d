import { useEffect } from "react";

import { useStore, type ReadableStore } from "./store";

type Search = {
  text: ReadableStore<string>;
  /** The search in force. */
  query: string;
  onSearch: (query: string) => void;
  pauseMs: number;
};

/** The text as it is typed; the search follows it after a pause. */
export function useSearchPause({ text, query, onSearch, pauseMs }: Search): string {
  const value = useStore(text);
  useEffect(() => {
    if (value === query) return;
    const timer = setTimeout(() => onSearch(value), pauseMs);
    return () => clearTimeout(timer);
  }, [value, query, onSearch, pauseMs]);
  return value;
}
