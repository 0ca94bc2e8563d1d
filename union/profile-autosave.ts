import { areSameWeights, intentionSum, toWeights, type IntentionWeights } from "./intentions";
import { mergePatch, toDraft, type ProfileChanges, type UnionProfileDraft } from "./profile-draft";
import type { UnionAccount, UnionCompleteness, UnionProfileState } from "./records";
import { describeUnionError, type UnionApi, type UnionProfilePatch } from "./union-api";
import type { UnsavedProfile } from "./unsaved-profile";

import { FormerMemberError } from "@/shell/api/api-client";
import { isRefusal } from "@/shell/api/refusal";
import type { PersistedStore } from "@/shell/persisted-store";
import { createStore, type ReadableStore } from "@/shell/store";

/** How long after the last change it is saved. */
export const SAVE_DEBOUNCE_MS = 600;
/** A save that didn't get through is sent again after these pauses, then each minute. */
const FIRST_RETRIES_MS: readonly number[] = [5_000, 15_000];
const LATER_RETRIES_MS = 60_000;

export type EditedProfile = {
  account: UnionAccount;
  draft: UnionProfileDraft;
  weights: IntentionWeights;
  /** Whether the portal has a profile of the member. */
  hasProfile: boolean;
  completeness: UnionCompleteness;
};

export type ProfileAutosaveState = {
  profile: EditedProfile | null;
  /** How many loads have come: an editor that opens again waits for the next one. */
  loads: number;
  loadError: string | null;
  saveState: "idle" | "saving" | "saved" | "error";
  /** Why changes still wait that were to be saved. */
  saveError: string | null;
};

export type ProfileAutosave = ReadableStore<ProfileAutosaveState> & {
  /** Loads the profile once nothing is being saved, and lays over it what still waits. */
  open: () => Promise<void>;
  /** While an editor is in front of the member. The result ends it, and what waits goes out. */
  enter: () => () => void;
  change: (changes: ProfileChanges) => void;
  changeWeights: (weights: IntentionWeights) => void;
  /** Ends when what waits has been sent. */
  saveNow: () => Promise<void>;
  /** The account keeps the status line. Fails when it isn't saved. */
  saveStatus: (status: string | null) => Promise<void>;
  refreshCompleteness: () => Promise<void>;
};

type Services = {
  union: Pick<UnionApi, "account" | "profileState" | "updateProfile" | "saveStatusLine">;
  /** Changes with every sign-in and sign-out. */
  signInMark: () => unknown;
  /** Holds what waits, for when the app is closed before it is saved. */
  unsaved: Pick<PersistedStore<UnsavedProfile | null>, "load" | "update">;
};

type Goals = { weights: IntentionWeights } & Pick<UnionProfileDraft, "familySeeksGender">;
/** What goes out, and which of the member's changes are in it. */
type Save = { patch: UnionProfilePatch; changes: ProfileChanges; goals: Goals };
type Failed = { error: unknown; changes: ProfileChanges };

/**
 * The member's matchmaking profile while it is edited. It outlives the editor's screen, and with it the changes that
 * could not be saved yet.
 */
export function createProfileAutosave({ union, signInMark, unsaved }: Services): ProfileAutosave {
  const state = createStore<ProfileAutosaveState>({
    profile: null,
    loads: 0,
    loadError: null,
    saveState: "idle",
    saveError: null,
  });
  /** What the portal hasn't got yet. */
  let pending: UnionProfilePatch | null = null;
  /** What is on its way there. */
  let sending: ProfileChanges | null = null;
  /** The goals as the portal has them. */
  let stored: Goals | null = null;
  /** The sign-in under which the profile was loaded. Its changes go out under no other. */
  let owner: unknown;
  let editors = 0;
  let timer: ReturnType<typeof setTimeout> | undefined;
  let retries = 0;
  let refused = false;
  let newestLoad = 0;
  let saving = 0;
  let outcome: "idle" | "saved" | "error" = "idle";
  let last: Promise<unknown> = Promise.resolve();

  /** Loads and saves one after another: of two that cross, the older would undo the newer. */
  function inTurn<T>(job: () => Promise<T>): Promise<T> {
    const run = last.then(job);
    last = run.catch(() => undefined);
    return run;
  }

  function show(change: Partial<ProfileAutosaveState>) {
    const next = { ...state.get(), ...change };
    state.set({ ...next, saveState: saveState(next.saveError !== null) });
  }

  function saveState(failed: boolean): ProfileAutosaveState["saveState"] {
    if (saving > 0) return "saving";
    if (failed) return "error";
    // "Saved" isn't true of what still waits.
    return outcome === "saved" && pending !== null ? "idle" : outcome;
  }

  function withProfile(change: (profile: EditedProfile) => Partial<EditedProfile>) {
    const { profile } = state.get();
    return { profile: profile && { ...profile, ...change(profile) } };
  }

  function beginSave() {
    saving += 1;
    show({});
  }

  function endSave(result: "saved" | "error", change: Partial<ProfileAutosaveState>) {
    saving -= 1;
    outcome = result;
    show(change);
  }

  function saveIn(pauseMs: number) {
    clearTimeout(timer);
    timer = setTimeout(() => void saveNow(), pauseMs);
  }

  function saveNow(): Promise<void> {
    clearTimeout(timer);
    timer = undefined;
    keepUnsaved();
    return inTurn(async () => {
      const save = takeSave();
      if (!save) return;
      await send(save);
      keepUnsaved();
    });
  }

  function keepUnsaved() {
    const { profile } = state.get();
    if (!profile || signInMark() !== owner) return;
    const changes = { ...sending, ...(pending && withoutGoals(pending)) };
    // What the portal refuses must not come back with every start.
    const waits = (sending !== null || pending !== null) && !refused;
    const waiting = waits ? { memberId: profile.account.id, changes, weights: changedWeights() } : null;
    void unsaved.update(() => waiting);
  }

  /** Null while the portal has the same. */
  function changedWeights(): IntentionWeights | null {
    const { profile } = state.get();
    return profile && stored && !areSameWeights(profile.weights, stored.weights) ? profile.weights : null;
  }

  function edit(changes: ProfileChanges, newWeights?: IntentionWeights) {
    const { profile } = state.get();
    if (!profile) return;
    const weights = newWeights ?? profile.weights;
    pending = mergePatch(pending, changes, weights);
    refused = false;
    show({ profile: { ...profile, draft: { ...profile.draft, ...changes }, weights } });
    saveIn(SAVE_DEBOUNCE_MS);
  }

  function takeSave(): Save | null {
    const { profile } = state.get();
    if (!pending || !profile || !stored || signInMark() !== owner) return null;
    const { weights } = profile;
    const { familySeeksGender } = profile.draft;
    if (intentionSum(weights) === 100) {
      const patch = pending;
      pending = null;
      return { patch, changes: withoutGoals(patch), goals: { weights, familySeeksGender } };
    }

    // Goals that don't sum to 100 are still being worked on. Once the member has left, only they wait.
    const { familySeeksGender: _waits, ...changes } = withoutGoals(pending);
    const nothingToSend = Object.keys(changes).length === 0 || intentionSum(stored.weights) !== 100;
    if (editors > 0 || nothingToSend) return null;
    const goalsWait =
      !areSameWeights(weights, stored.weights) || familySeeksGender !== stored.familySeeksGender;
    pending = goalsWait ? mergePatch(null, { familySeeksGender }, weights) : null;
    const patch = mergePatch(changes, { familySeeksGender: stored.familySeeksGender }, stored.weights);
    return { patch, changes, goals: stored };
  }

  async function send(save: Save): Promise<void> {
    sending = save.changes;
    beginSave();
    const failed = await deliver(save);
    sending = null;
    if (!failed) {
      retries = 0;
      refused = false;
      endSave("saved", { saveError: null });
      return;
    }
    const { error, changes } = failed;
    // Beneath what has been changed since.
    const weights = state.get().profile?.weights ?? save.goals.weights;
    pending = mergePatch(changes, pending ?? {}, weights);
    // What the portal refuses, the member has to change. A newer change has its own time, and takes this along.
    refused = isRefusal(error);
    const again = !refused && timer === undefined;
    if (again) saveIn(FIRST_RETRIES_MS[retries++] ?? LATER_RETRIES_MS);
    endSave("error", { saveError: describeUnionError(error, "Не удалось сохранить анкету.") });
  }

  /** Tells what is left when not all of it is saved. */
  async function deliver({ patch, changes, goals }: Save): Promise<Failed | null> {
    try {
      const { completeness } = await union.updateProfile(patch);
      stored = goals;
      show(withProfile(() => ({ completeness, hasProfile: true })));
      return null;
    } catch (error) {
      // Without the sign-in nothing more may go out.
      const parts = isRefusal(error) && signInMark() === owner ? partsOf(changes) : [];
      if (parts.length < 2) return { error, changes };
      // One answer that the portal refuses must not hold back the others.
      const left: Failed[] = [];
      for (const part of parts) {
        if (signInMark() !== owner) {
          left.push({ error, changes: part });
          continue;
        }
        const failed = await deliver({ patch: mergePatch(part, {}, goals.weights), changes: part, goals });
        if (failed) left.push(failed);
      }
      return left.reduce<Failed | null>(
        (all, one) => ({ error: one.error, changes: { ...all?.changes, ...one.changes } }),
        null,
      );
    }
  }

  function take(
    account: UnionAccount,
    { profile, completeness }: UnionProfileState,
    kept: UnsavedProfile | null,
  ) {
    const { profile: former, loads } = state.get();
    const draft = toDraft(profile, account);
    const loaded = toWeights(profile, account.age);
    let weights = (pending && changedWeights()) ?? loaded;
    if (former?.account.id !== account.id) {
      // Another member's changes are none of this one's business.
      const own = kept?.memberId === account.id ? kept : null;
      weights = own?.weights ?? loaded;
      pending = own && mergePatch(null, own.changes, weights);
    }
    stored = { weights: loaded, familySeeksGender: draft.familySeeksGender };
    outcome = "idle";
    const waiting = pending ? withoutGoals(pending) : {};
    if (pending) {
      pending = mergePatch(pending, {}, weights);
      saveIn(SAVE_DEBOUNCE_MS);
    }
    show({
      profile: {
        account,
        draft: { ...draft, ...waiting },
        weights,
        hasProfile: profile !== null,
        completeness,
      },
      loads: loads + 1,
      saveError: null,
    });
  }

  return {
    get: state.get,
    subscribe: state.subscribe,
    saveNow,
    change: (changes) => edit(changes),
    changeWeights: (weights) => edit({}, weights),
    open() {
      const load = ++newestLoad;
      show({ loadError: null });
      return inTurn(async () => {
        const signIn = signInMark();
        const isNewest = () => load === newestLoad && signIn === signInMark();
        if (!isNewest()) return;
        try {
          const [account, profile, kept] = await Promise.all([
            union.account(),
            union.profileState(),
            unsaved.load(),
          ]);
          if (!isNewest()) return;
          owner = signIn;
          take(account, profile, kept);
        } catch (error) {
          if (isNewest()) show({ loadError: describeUnionError(error, "Не удалось открыть анкету.") });
        }
      });
    },
    enter() {
      editors += 1;
      if (pending) saveIn(SAVE_DEBOUNCE_MS);
      return () => {
        editors -= 1;
        void saveNow();
      };
    },
    async saveStatus(status) {
      beginSave();
      try {
        await inTurn(async () => {
          if (signInMark() !== owner) throw new FormerMemberError();
          await union.saveStatusLine(status);
        });
        endSave(
          "saved",
          withProfile(({ draft }) => ({ draft: { ...draft, status } })),
        );
      } catch (error) {
        endSave("error", {});
        throw error;
      }
    },
    refreshCompleteness: () =>
      inTurn(async () => {
        if (signInMark() !== owner) return;
        // What was shown stays when it can't be told.
        const answer = await union.profileState().catch(() => null);
        if (answer) show(withProfile(() => ({ completeness: answer.completeness })));
      }),
  };
}

function withoutGoals({ intentions: _goals, ...changes }: UnionProfilePatch): ProfileChanges {
  return changes;
}

/** Each change by itself, but for the two ends of the age range. */
function partsOf({ ageRangeMin, ageRangeMax, ...others }: ProfileChanges): ProfileChanges[] {
  const parts: ProfileChanges[] = Object.entries(others).map(([key, value]) => ({ [key]: value }));
  return ageRangeMin === undefined ? parts : [...parts, { ageRangeMin, ageRangeMax }];
}
