import type { UnionAccount, UnionCompleteness, UnionProfileState } from "../records";
import { describeUnionError, type UnionApi, type UnionProfilePatch } from "../union-api";
import { areSameWeights, intentionSum, toWeights, type IntentionWeights } from "./intentions";
import { mergePatch, toDraft, type ProfileChanges, type UnionProfileDraft } from "./profile-draft";
import type { UnsavedProfile } from "./unsaved-profile";

import { ApiError, FormerMemberError } from "@/shell/api/api-client";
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
  /** How many loads have come. */
  loads: number;
  loadError: string | null;
  saveState: "idle" | "saving" | "saved" | "error";
  /** Why changes still wait that were to be saved. */
  saveError: string | null;
};

export type ProfileAutosave = ReadableStore<ProfileAutosaveState> & {
  /** Whether what is held is of the member who is signed in. */
  holdsProfile: () => boolean;
  /** Loads the profile once nothing is being saved, and lays over it what still waits. */
  open: () => Promise<void>;
  /** While an editor is in front of the member. The result ends it, and what waits goes out. */
  enter: () => () => void;
  change: (changes: ProfileChanges) => void;
  changeWeights: (weights: IntentionWeights) => void;
  /** Ends when what waits has been sent. */
  saveNow: () => Promise<void>;
  /** Tries once more, and forgets what is left: the next on this phone may be somebody else. */
  endForSignOut: () => Promise<void>;
  /** The account keeps the status line. Fails when it isn't saved. */
  saveStatus: (status: string | null) => Promise<void>;
  refreshCompleteness: () => Promise<void>;
};

type Services = {
  union: Pick<UnionApi, "account" | "profileState" | "updateProfile" | "saveStatusLine">;
  /** Changes with every sign-in and sign-out. */
  signInMark: () => unknown;
  /** Holds what waits, for when the app is closed before it is saved. */
  unsaved: (memberId: string) => Pick<PersistedStore<UnsavedProfile | null>, "load" | "update">;
};

type Goals = { weights: IntentionWeights } & Pick<UnionProfileDraft, "familySeeksGender">;
/** What goes out. The goals go along every time. */
type Save = { changes: ProfileChanges; goals: Goals };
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
  /** What the portal refuses the member has to change: it isn't sent again by itself. By its key, with the reason. */
  const refusals = new Map<string, string>();
  const latestRefusal = () => [...refusals.values()].at(-1) ?? null;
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
    const waits = sending !== null || pending !== null;
    void unsaved(profile.account.id).update(() => (waits ? { changes, weights: changedWeights() } : null));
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
    show({ profile: { ...profile, draft: { ...profile.draft, ...changes }, weights } });
    saveIn(SAVE_DEBOUNCE_MS);
  }

  function takeSave(): Save | null {
    const { profile } = state.get();
    if (!pending || !profile || !stored || signInMark() !== owner) return null;
    const { weights } = profile;
    const { familySeeksGender } = profile.draft;
    if (intentionSum(weights) === 100) {
      const goals = { weights, familySeeksGender };
      const changes = { ...withoutGoals(pending), ...changedGender(goals, stored) };
      pending = null;
      return { changes, goals };
    }

    // Goals that don't sum to 100 are still being worked on. Once the member has left, only they wait.
    const { familySeeksGender: _waits, ...changes } = withoutGoals(pending);
    const nothingToSend = Object.keys(changes).length === 0 || intentionSum(stored.weights) !== 100;
    if (editors > 0 || nothingToSend) return null;
    const goalsWait =
      !areSameWeights(weights, stored.weights) || familySeeksGender !== stored.familySeeksGender;
    pending = goalsWait ? mergePatch(null, { familySeeksGender }, weights) : null;
    return { changes: { ...changes, familySeeksGender: stored.familySeeksGender }, goals: stored };
  }

  async function send(save: Save): Promise<void> {
    sending = save.changes;
    beginSave();
    const failed = await deliver(save);
    sending = null;
    if (failed) {
      // Beneath what has been changed since.
      const weights = state.get().profile?.weights ?? save.goals.weights;
      pending = mergePatch(failed.changes, pending ?? {}, weights);
      // A newer change has its own time, and takes this along. What an ended sign-in has left waits for the next one.
      const again = timer === undefined && !hasEndedSignIn(failed.error);
      if (again) saveIn(FIRST_RETRIES_MS[retries++] ?? LATER_RETRIES_MS);
    } else {
      retries = 0;
    }
    const saveError = failed ? describeFailure(failed.error) : latestRefusal();
    endSave(saveError === null ? "saved" : "error", { saveError });
  }

  /**
   * One value that the portal refuses must not hold back the others: they go out one by one then, up to a failure that
   * may be over soon. Tells what waits for that.
   */
  async function deliver(save: Save): Promise<Failed | null> {
    let parts = [save];
    for (let part = parts.shift(); part; part = parts.shift()) {
      const failure = await put(part);
      if (!failure) continue;
      const { error } = failure;
      if (!isRefusal(error) || hasEndedSignIn(error)) {
        return { error, changes: Object.assign({}, part.changes, ...parts.map(({ changes }) => changes)) };
      }
      const single = part === save ? partsOf(save, stored ?? save.goals) : [];
      if (single.length > 1) parts = single;
      else for (const key of Object.keys(patchOf(part))) refusals.set(key, describeFailure(error));
    }
    return null;
  }

  async function put(save: Save): Promise<{ error: unknown } | null> {
    try {
      if (signInMark() !== owner) throw new FormerMemberError();
      const patch = patchOf(save);
      const { completeness } = await union.updateProfile(patch);
      stored = save.goals;
      for (const key of Object.keys(patch)) refusals.delete(key);
      show(withProfile(() => ({ completeness, hasProfile: true })));
      return null;
    } catch (error) {
      return { error };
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
      weights = kept?.weights ?? loaded;
      pending = kept && mergePatch(null, kept.changes, weights);
    }
    stored = { weights: loaded, familySeeksGender: draft.familySeeksGender };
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
      saveError: latestRefusal(),
    });
  }

  return {
    get: state.get,
    subscribe: state.subscribe,
    saveNow,
    holdsProfile: () => state.get().profile !== null && signInMark() === owner,
    async endForSignOut() {
      const { profile } = state.get();
      if (!profile || signInMark() !== owner) return;
      await inTurn(async () => {
        const save = takeSave();
        if (save) await send(save);
        clearTimeout(timer);
        timer = undefined;
        pending = null;
        await unsaved(profile.account.id).update(() => null);
      });
    },
    change: (changes) => edit(changes),
    changeWeights: (weights) => edit({}, weights),
    open() {
      const load = ++newestLoad;
      // The load shows again what the portal has.
      refusals.clear();
      outcome = "idle";
      show({ loadError: null });
      return inTurn(async () => {
        const signIn = signInMark();
        const isNewest = () => load === newestLoad && signIn === signInMark();
        if (!isNewest()) return;
        try {
          const [account, profile] = await Promise.all([union.account(), union.profileState()]);
          const kept = await unsaved(account.id).load();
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

const describeFailure = (error: unknown) => describeUnionError(error, "Не удалось сохранить анкету.");

const hasEndedSignIn = (error: unknown) => error instanceof ApiError && error.status === 401;

const patchOf = ({ changes, goals }: Save) => mergePatch(null, changes, goals.weights);

function changedGender({ familySeeksGender }: Goals, stored: Goals): ProfileChanges {
  return familySeeksGender === stored.familySeeksGender ? {} : { familySeeksGender };
}

/** Each change by itself, but for what is checked together: the two ends of the age range, and the goals. */
function partsOf({ changes, goals }: Save, stored: Goals): Save[] {
  const { ageRangeMin, ageRangeMax, familySeeksGender: _ofGoals, ...others } = changes;
  const parts: ProfileChanges[] = Object.entries(others).map(([key, value]) => ({ [key]: value }));
  if (ageRangeMin !== undefined) parts.push({ ageRangeMin, ageRangeMax });
  const accepted = intentionSum(stored.weights) === 100 ? stored : goals;
  const saves = parts.map((part): Save => ({ changes: part, goals: accepted }));
  const gender = changedGender(goals, stored);
  const sameGoals = areSameWeights(goals.weights, stored.weights) && Object.keys(gender).length === 0;
  return sameGoals ? saves : [...saves, { changes: gender, goals }];
}
