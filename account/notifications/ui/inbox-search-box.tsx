import type { Store } from "@/shell/store";
import { SearchField } from "@/shell/ui/search-field";
import { useSearchPause } from "@/shell/use-search-pause";

const TYPING_PAUSE_MS = 300;

type SearchProps = {
  text: Store<string>;
  /** The search in force; it follows the text after a pause in typing. */
  query: string;
  onSearch: (query: string) => void;
  /** The answer to the search in force is still to come. */
  loading: boolean;
};

export function InboxSearch({ text, query, onSearch, loading }: SearchProps) {
  const value = useSearchPause({ text, query, onSearch, pauseMs: TYPING_PAUSE_MS });
  return <InboxSearchBox value={value} onChange={text.set} busy={loading || value.trim() !== query.trim()} />;
}

type Props = { value: string; onChange: (value: string) => void; busy: boolean };

export function InboxSearchBox({ value, onChange, busy }: Props) {
  const filled = value !== "";
  return (
    <SearchField
      aria-label="Поиск по уведомлениям"
      placeholder="Поиск по уведомлениям"
      value={value}
      onChangeText={onChange}
      filled={filled}
      onClear={() => onChange("")}
      status={busy && filled ? "Ищем…" : ""}
    />
  );
}
