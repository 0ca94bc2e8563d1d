import { useEffect, useRef, useState } from "react";

import { describeUnionError, type UnionApi } from "../union-api";
import type { ProfileAutosave } from "./profile-autosave";

import { STATUS_LINE_MAX_LENGTH } from "@/contracts/profile";
import { textStart } from "@/shell/text/text-start";
import { useLateFailure } from "@/shell/use-late-failure";
import { useSingleAction } from "@/shell/use-single-action";

type Options = {
  autosave: ProfileAutosave;
  unionApi: UnionApi;
  /** The status line as the account has it. */
  saved: string | null;
  onError: (message: string | null) => void;
};

/** The status line, typed or proposed by the portal. What is typed while it is being saved stays. */
export function useProfileStatus({ autosave, unionApi, saved, onError }: Options) {
  const [typed, setTyped] = useState<string | null>(null);
  const text = typed ?? saved ?? "";
  const latest = useRef(typed);
  const isOpen = useRef(false);
  const saving = useSingleAction();
  const generating = useSingleAction();
  const tellLate = useLateFailure("Статус не сохранён");

  useEffect(() => {
    isOpen.current = true;
    return () => void (isOpen.current = false);
  }, []);

  const change = (next: string) => {
    latest.current = next;
    setTyped(next);
  };

  const save = async (status: string | null) => {
    const before = latest.current;
    onError(null);
    if (status !== null && status.length > STATUS_LINE_MAX_LENGTH) {
      onError(`Статус не длиннее ${STATUS_LINE_MAX_LENGTH} символов.`);
      return;
    }
    try {
      await autosave.saveStatus(status);
      if (latest.current === before) change(status ?? "");
    } catch (failure) {
      const message = describeUnionError(failure, "Не удалось сохранить статус.");
      if (!tellLate(failure, message)) onError(message);
    }
  };

  const generate = async () => {
    const before = latest.current;
    onError(null);
    try {
      const proposal = await unionApi.generateText("status");
      // Whoever has left, or written a status of their own meanwhile, doesn't mean the proposal any more.
      if (!isOpen.current || latest.current !== before) return;
      await save(textStart(proposal.text, STATUS_LINE_MAX_LENGTH));
    } catch (failure) {
      onError(describeUnionError(failure, "Не удалось придумать статус."));
    }
  };

  const trimmed = text.trim();
  return {
    text,
    change,
    saving: saving.busy,
    generating: generating.busy,
    canSave: trimmed !== (saved ?? ""),
    save: () => saving.run(() => save(trimmed === "" ? null : trimmed)),
    generate: () => generating.run(generate),
  };
}
