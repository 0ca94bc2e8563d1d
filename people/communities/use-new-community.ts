import { useState } from "react";

import { createCommunitiesApi, type GeoPlace } from "./communities-api";
import {
  buildCreateCommunityRequest,
  emptyCommunityDraft,
  locationLabel,
  shouldSearchGeo,
  validateCommunityDraft,
  type CommunityDraft,
} from "./community-draft";
import { createCommunitySender, type SendCommunity } from "./community-sender";
import { usePlaceSearch } from "./use-place-search";

import { screenErrorText } from "@/shell/api/error-text";
import { useSession } from "@/shell/session/session-context";
import { createStore } from "@/shell/store";
import { confirmTap } from "@/shell/ui/haptics";
import { createUnsent, useUnsent } from "@/shell/unsent";
import { useLateFailure } from "@/shell/use-late-failure";
import { useSingleAction } from "@/shell/use-single-action";

const MOST_SUGGESTIONS = 6;

/** Counts them: one may be founded after its form has closed, with the member's communities in front again. */
export const communitiesFounded = createStore(0);

/** The sender remembers whether the answer was lost, so that the community isn't founded twice. */
const unsentCommunity = createUnsent<{
  form: CommunityDraft;
  cityText: string;
  sendCommunity: SendCommunity;
}>();

/** The form that proposes a new community to the portal. */
export function useNewCommunity() {
  const { api, user } = useSession();
  const [sentName, setSentName] = useState<string | null>(null);
  const unsent = useUnsent(unsentCommunity, user?.id, sentName !== null);
  const [sendCommunity] = useState(
    () => unsent?.sendCommunity ?? createCommunitySender(createCommunitiesApi(api)),
  );
  const [form, setForm] = useState(() => unsent?.form ?? emptyCommunityDraft());
  const [cityText, setCityText] = useState(unsent?.cityText ?? "");
  const [message, setMessage] = useState<string | null>(null);
  const { busy: sending, run } = useSingleAction();
  const tellLate = useLateFailure("Заявка не отправлена");
  const wantedCity = shouldSearchGeo(cityText, form.location) ? cityText.trim() : "";
  const { searching, places } = usePlaceSearch({
    text: wantedCity,
    ask: (signal) => createCommunitiesApi(api).geoSearch(wantedCity, signal),
    keepFormer: true,
  });

  const change = (part: Partial<CommunityDraft>) => setForm((current) => ({ ...current, ...part }));

  const send = async () => {
    confirmTap();
    setMessage(null);
    await sendCommunity(buildCreateCommunityRequest(form)).then(
      ({ name }) => {
        communitiesFounded.set(communitiesFounded.get() + 1);
        setSentName(name);
      },
      (failure: unknown) => {
        const text = screenErrorText("app/communities/new", failure, "Не удалось сохранить");
        setMessage(text);
        if (tellLate(failure, text)) unsentCommunity.keep(user?.id, { form, cityText, sendCommunity });
      },
    );
  };

  return {
    form,
    change,
    cityText,
    changeCity(text: string) {
      setCityText(text);
      change({ location: null });
    },
    searching,
    suggestions: places?.slice(0, MOST_SUGGESTIONS) ?? [],
    pickPlace({ city, country, lat, lon, displayName }: GeoPlace) {
      const location = { city, country, lat, lon, displayName };
      change({ location });
      setCityText(locationLabel(location) ?? "");
    },
    message,
    sending,
    submit() {
      const mistake = validateCommunityDraft(form);
      if (mistake === null) run(send);
      else setMessage(mistake);
    },
    /** The community's name once the portal has it. */
    sentName,
  };
}

export type NewCommunity = ReturnType<typeof useNewCommunity>;
