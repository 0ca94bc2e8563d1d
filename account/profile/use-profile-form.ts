import { useState } from "react";

import { describeProfileError } from "./profile-api";
import {
  buildProfileUpdate,
  findProfileError,
  hasProfileChanges,
  profileFormValues,
  type ProfileFieldError,
  type ProfileForm,
} from "./profile-rules";
import type { Profile } from "./use-profile";

import { trackChange } from "@/shell/loaded-record";
import { confirmTap } from "@/shell/ui/haptics";
import { createUnsent, useUnsent } from "@/shell/unsent";
import { useLateFailure } from "@/shell/use-late-failure";
import { useSingleAction } from "@/shell/use-single-action";

type Outcome = { notice: string } | { error: string; field?: ProfileFieldError["field"] };

const unsentFields = createUnsent<Partial<ProfileForm>>();
/** An earlier save may end after it, on a slow line: only the latest decides which words wait. */
let latestSave = 0;

/** The fields of the profile editor. What was typed stays until it is saved, whatever else changes in the record. */
export function useProfileForm({ api, record, takeFields }: Profile) {
  const [outcome, setOutcome] = useState<Outcome | null>(() => {
    const waiting = { ...profileFormValues(record), ...unsentFields.of(record.id) };
    // It stands in the fields as if it had been saved, which it may have been: the answer alone was lost then.
    return hasProfileChanges(waiting, record) ? { error: "Изменения ещё не сохранены." } : null;
  });
  const isKept = outcome !== null && "notice" in outcome;
  const unsent = useUnsent(unsentFields, record.id, isKept);
  const [typed, setTyped] = useState<Partial<ProfileForm>>(unsent ?? {});
  const tellLate = useLateFailure("Профиль не изменился");
  const { busy: saving, run } = useSingleAction();
  const form: ProfileForm = { ...profileFormValues(record), ...typed };

  const send = async () => {
    setOutcome(null);
    const own = ++latestSave;
    try {
      takeFields(await trackChange(api.update(buildProfileUpdate(form, record))));
      // The fields take no more letters while it runs, but one may have come with the press.
      setTyped((current) => (current === typed ? {} : current));
      setOutcome({ notice: "Профиль сохранён." });
      // What failed from an earlier screen is older than this.
      if (own === latestSave) unsentFields.forget();
      confirmTap();
    } catch (failure) {
      const error = describeProfileError(failure);
      setOutcome({ error });
      if (tellLate(failure, error) && own === latestSave) unsentFields.keep(record.id, typed);
    }
  };
  return {
    form,
    saving,
    notice: outcome && "notice" in outcome ? outcome.notice : null,
    error: outcome && "error" in outcome ? outcome.error : null,
    invalidField: outcome && "error" in outcome ? (outcome.field ?? null) : null,
    change(part: Partial<ProfileForm>) {
      setTyped((current) => ({ ...current, ...part }));
      // "Saved" would no longer be true of what stands there.
      setOutcome((current) => (current && "notice" in current ? null : current));
    },
    /** Gives the field to be mended first, if there is one. */
    save(): ProfileFieldError["field"] | null {
      const mistake = findProfileError(form);
      if (mistake) setOutcome({ error: mistake.message, field: mistake.field });
      else if (hasProfileChanges(form, record)) run(send);
      else setOutcome({ notice: "Изменений нет — сохранять нечего." });
      return mistake?.field ?? null;
    },
  };
}
