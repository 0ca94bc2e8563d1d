import type { ChatPerson } from "../../records";

import { TextField } from "@/shell/ui/text-field";

/** So many people are found at a glance. */
const MOST_WITHOUT_SEARCH = 4;

type Props = {
  /** All who could be chosen, whatever the query leaves of them. */
  people: readonly ChatPerson[];
  query: string;
  onChange: (query: string) => void;
  readOnly?: boolean;
};

export function PeopleSearch({ people, query, onChange, readOnly = false }: Props) {
  if (people.length <= MOST_WITHOUT_SEARCH) return null;
  return (
    <TextField
      aria-label="Поиск по имени"
      placeholder="Поиск по имени"
      enterKeyHint="search"
      value={query}
      onChangeText={onChange}
      readOnly={readOnly}
    />
  );
}
