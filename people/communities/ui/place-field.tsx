import type { GeoPlace } from "../communities-api";
import { locationLabel } from "../community-draft";
import { FoundPlaces } from "./found-places";

import { FieldNote, FormField } from "@/shell/ui/form-field";
import { TextField } from "@/shell/ui/text-field";

type Props = {
  text: string;
  onChange: (text: string) => void;
  chosen: GeoPlace | null;
  searching: boolean;
  suggestions: readonly GeoPlace[];
  onPick: (place: GeoPlace) => void;
  readOnly: boolean;
};

/** Where the community is: typed, then picked from what the portal knows by that name. */
export function PlaceField({ text, onChange, chosen, searching, suggestions, onPick, readOnly }: Props) {
  return (
    <FormField label="Город">
      <TextField
        aria-label="Город общины"
        placeholder="Начните вводить название"
        value={text}
        onChangeText={onChange}
        autoCorrect={false}
        readOnly={readOnly}
      />
      {chosen ? <FieldNote>{`Выбрано: ${locationLabel(chosen)}`}</FieldNote> : null}
      <FoundPlaces
        places={suggestions}
        searching={searching}
        describe={(place) => [place.displayName ?? place.city]}
        onPick={onPick}
      />
      <FieldNote>Необязательно, но без города общину не найдут на карте и в поиске по городу.</FieldNote>
    </FormField>
  );
}
