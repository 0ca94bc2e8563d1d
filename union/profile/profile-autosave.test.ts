import type { UnionAccount, UnionProfile } from "../records";
import type { UnionProfilePatch } from "../union-api";
import { createProfileAutosave, SAVE_DEBOUNCE_MS } from "./profile-autosave";
import { createUnsavedProfiles } from "./unsaved-profile";

import { ApiError } from "@/shell/api/api-client";

type Answer = {
  patch: UnionProfilePatch;
  succeed: () => Promise<void>;
  fail: (error?: Error) => Promise<void>;
};

const GOALS = { family: 25, business: 25, friendship: 25, service: 25 };
const offline = new TypeError("Network request failed");

/** The portal keeps what it is sent, and answers each save when it is told to. */
function openPortal(phone = new Map<string, string>()) {
  const account: UnionAccount = {
    id: "anna",
    age: 30,
    gender: "female",
    statusLine: null,
    about: null,
    homeLocation: null,
  };
  const completeness = { percent: 40, items: [], next: null };
  const portal = {
    account,
    profile: null as Partial<UnionProfile> | null,
    signIn: 1,
    sent: [] as Answer[],
    statusLines: [] as (string | null)[],
    loads: 0,
  };
  const autosave = createProfileAutosave({
    signInMark: () => portal.signIn,
    unsaved: createUnsavedProfiles({
      getItem: async (key) => phone.get(key) ?? null,
      setItem: async (key, value) => void phone.set(key, value),
    }),
    union: {
      account: async () => portal.account,
      async profileState() {
        portal.loads += 1;
        return { profile: portal.profile as UnionProfile | null, completeness };
      },
      updateProfile: (patch) =>
        new Promise((resolve, reject) => {
          portal.sent.push({
            patch,
            async succeed() {
              portal.profile = { ...portal.profile, ...patch };
              resolve({ completeness });
              await settle();
            },
            async fail(error = offline) {
              reject(error);
              await settle();
            },
          });
        }),
      async saveStatusLine(statusLine) {
        portal.statusLines.push(statusLine);
      },
    },
  });
  return { portal, autosave };
}

const settle = () => jest.advanceTimersByTimeAsync(0);
const pause = () => jest.advanceTimersByTimeAsync(SAVE_DEBOUNCE_MS);

async function openEditor(phone?: Map<string, string>) {
  const { portal, autosave } = openPortal(phone);
  await autosave.open();
  const leave = autosave.enter();
  const patches = () => portal.sent.map(({ patch: { intentions: _goals, ...changes } }) => changes);
  const goals = (index: number) => portal.sent[index]?.patch.intentions.map(({ weight }) => weight);
  return { portal, autosave, leave, patches, goals };
}

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test("changes made in one go are saved together, with the goals", async () => {
  const { portal, autosave, patches, goals } = await openEditor();
  autosave.change({ diet: "vegan" });
  await jest.advanceTimersByTimeAsync(SAVE_DEBOUNCE_MS - 1);
  autosave.change({ housing: "rent", diet: "vegetarian" });
  await jest.advanceTimersByTimeAsync(SAVE_DEBOUNCE_MS - 1);
  expect(portal.sent).toHaveLength(0);
  await pause();
  expect(patches()).toEqual([{ diet: "vegetarian", housing: "rent" }]);
  expect(goals(0)).toEqual([25, 25, 25, 25]);
  expect(autosave.get()).toMatchObject({ saveState: "saving", profile: { hasProfile: false } });
  await portal.sent[0]?.succeed();
  expect(autosave.get()).toMatchObject({ saveState: "saved", profile: { hasProfile: true } });
});

test("saves go out one at a time", async () => {
  const { portal, autosave, patches } = await openEditor();
  autosave.change({ diet: "vegan" });
  await pause();
  autosave.change({ diet: "vegetarian" });
  const status = autosave.saveStatus("Пеку хлеб");
  await pause();
  expect(portal.sent).toHaveLength(1);
  expect(portal.statusLines).toEqual([]);
  await portal.sent[0]?.succeed();
  await status;
  expect(portal.statusLines).toEqual(["Пеку хлеб"]);
  expect(patches()).toEqual([{ diet: "vegan" }, { diet: "vegetarian" }]);
});

test("a failed save waits beneath what was changed since, and nothing says that it is saved", async () => {
  const { portal, autosave, patches } = await openEditor();
  autosave.change({ diet: "vegan", heightCm: 170 });
  await pause();
  autosave.change({ heightCm: 171 });
  await portal.sent[0]?.fail();
  expect(autosave.get()).toMatchObject({ saveState: "error", saveError: "Нет соединения с сервером." });

  await autosave.saveStatus("Пеку хлеб");
  expect(autosave.get().saveState).toBe("error");

  await pause();
  expect(patches()[1]).toEqual({ diet: "vegan", heightCm: 171 });
  await portal.sent[1]?.succeed();
  expect(autosave.get()).toMatchObject({ saveState: "saved", saveError: null });
});

test("what didn't get through is sent again by itself, what was refused isn't", async () => {
  const { portal, autosave, leave } = await openEditor();
  autosave.change({ diet: "vegan" });
  leave();
  await settle();
  await portal.sent[0]?.fail();
  await jest.advanceTimersByTimeAsync(60_000);
  expect(portal.sent).toHaveLength(2);
  await portal.sent[1]?.fail(new ApiError(400, "Так нельзя", undefined));
  await jest.advanceTimersByTimeAsync(600_000);
  expect(portal.sent).toHaveLength(2);
  expect(autosave.get()).toMatchObject({ saveState: "error", saveError: "Так нельзя" });
});

describe("goals that don't sum to 100", () => {
  const uneven = { ...GOALS, family: 30 };

  test("hold everything back while the editor is in front", async () => {
    const { portal, autosave, patches, goals } = await openEditor();
    autosave.changeWeights(uneven);
    autosave.change({ diet: "vegan" });
    await autosave.saveStatus("Пеку хлеб");
    await pause();
    expect(portal.sent).toHaveLength(0);
    expect(autosave.get().saveState).toBe("idle");

    autosave.changeWeights({ ...uneven, service: 20 });
    await pause();
    expect(patches()).toEqual([{ diet: "vegan" }]);
    expect(goals(0)).toEqual([30, 25, 25, 20]);
  });

  test("wait alone once the member has left, and are there when the editor opens again", async () => {
    const { portal, autosave, leave, patches, goals } = await openEditor();
    autosave.changeWeights(uneven);
    autosave.change({ diet: "vegan", familySeeksGender: "male" });
    leave();
    await settle();
    expect(patches()).toEqual([{ diet: "vegan", familySeeksGender: null }]);
    expect(goals(0)).toEqual([25, 25, 25, 25]);
    await portal.sent[0]?.succeed();

    await autosave.open();
    const leaveAgain = autosave.enter();
    expect(autosave.get()).toMatchObject({
      saveState: "idle",
      profile: { weights: uneven, draft: { diet: "vegan", familySeeksGender: "male" } },
    });
    leaveAgain();
    await pause();
    expect(portal.sent).toHaveLength(1);
  });
});

test("the editor opened again waits for the save under way", async () => {
  const { portal, autosave, leave } = await openEditor();
  autosave.change({ diet: "vegan" });
  leave();
  const opened = autosave.open();
  await pause();
  expect(portal.loads).toBe(1);
  await portal.sent[0]?.succeed();
  await opened;
  expect(autosave.get().profile?.draft.diet).toBe("vegan");
  expect(portal.sent).toHaveLength(1);
});

test("what still waits is laid over the loaded profile, and goes out with the goals of today", async () => {
  const { portal, autosave, leave, patches, goals } = await openEditor();
  autosave.change({ diet: "vegan" });
  leave();
  await settle();
  await portal.sent[0]?.fail();
  portal.profile = { diet: null, housing: "rent", intentions: [{ type: "service", weight: 100 }] };
  await autosave.open();
  expect(autosave.get().profile?.draft).toMatchObject({ diet: "vegan", housing: "rent" });
  await pause();
  expect(patches()[1]).toEqual({ diet: "vegan" });
  expect(goals(1)).toEqual([100]);
});

describe("what the portal refuses", () => {
  const REFUSED = new ApiError(400, "Так нельзя", undefined);

  test("holds back nothing else, and stays told of until it is changed", async () => {
    const { portal, autosave, patches, goals } = await openEditor();
    autosave.change({ heightCm: 400, isActive: false, ageRangeMin: 20, ageRangeMax: 30 });
    autosave.changeWeights({ ...GOALS, family: 50, service: 0 });
    await pause();
    await portal.sent[0]?.fail(REFUSED);
    await portal.sent[1]?.fail(REFUSED);
    for (const index of [2, 3, 4]) await portal.sent[index]?.succeed();
    expect(patches().slice(1)).toEqual([
      { heightCm: 400 },
      { isActive: false },
      { ageRangeMin: 20, ageRangeMax: 30 },
      {},
    ]);
    // The goals may be what is refused: the others go out with those that the portal has.
    expect([goals(3), goals(4)]).toEqual([
      [25, 25, 25, 25],
      [50, 25, 25],
    ]);
    expect(autosave.get()).toMatchObject({ saveState: "error", saveError: "Так нельзя" });

    autosave.change({ diet: "vegan" });
    await pause();
    await portal.sent[5]?.succeed();
    expect(autosave.get().saveError).toBe("Так нельзя");
    autosave.change({ heightCm: 170 });
    await pause();
    await portal.sent[6]?.succeed();
    expect(patches().slice(5)).toEqual([{ diet: "vegan" }, { heightCm: 170 }]);
    expect(autosave.get()).toMatchObject({ saveState: "saved", saveError: null });
  });

  test("is forgotten, but what didn't get through after it waits, also for the next start", async () => {
    const phone = new Map<string, string>();
    const { portal, autosave, patches } = await openEditor(phone);
    autosave.change({ heightCm: 400, isActive: false, diet: "vegan" });
    await pause();
    await portal.sent[0]?.fail(REFUSED);
    await portal.sent[1]?.fail(REFUSED);
    await portal.sent[2]?.fail();
    expect(portal.sent).toHaveLength(3);
    expect(autosave.get().saveError).toBe("Нет соединения с сервером.");

    const later = await openEditor(phone);
    await pause();
    expect(later.patches()).toEqual([{ isActive: false, diet: "vegan" }]);
    await jest.advanceTimersByTimeAsync(5000);
    expect(patches()[3]).toEqual({ isActive: false, diet: "vegan" });
  });

  test("isn't what waits for a new sign-in", async () => {
    const phone = new Map<string, string>();
    const { portal, autosave } = await openEditor(phone);
    autosave.change({ isActive: false, diet: "vegan" });
    await pause();
    await portal.sent[0]?.fail(new ApiError(401, "", undefined));
    await jest.advanceTimersByTimeAsync(600_000);
    expect(portal.sent).toHaveLength(1);
    const later = await openEditor(phone);
    await pause();
    expect(later.patches()).toEqual([{ isActive: false, diet: "vegan" }]);
  });
});

test("a profile without goals never sends none", async () => {
  const { portal, autosave } = openPortal();
  portal.profile = { intentions: [] };
  await autosave.open();
  const leave = autosave.enter();
  autosave.change({ diet: "vegan" });
  await pause();
  leave();
  await pause();
  expect(portal.sent).toHaveLength(0);
  autosave.enter();
  autosave.changeWeights({ family: 0, business: 0, friendship: 100, service: 0 });
  await pause();
  expect(portal.sent[0]?.patch).toEqual({
    diet: "vegan",
    intentions: [{ type: "friendship", weight: 100 }],
  });
});

describe("what the app was closed on before it was saved", () => {
  test("is there when it starts again, and goes out once", async () => {
    const phone = new Map<string, string>();
    const closed = await openEditor(phone);
    closed.autosave.change({ diet: "vegan" });
    await pause();
    closed.autosave.change({ heightCm: null });
    closed.autosave.changeWeights({ ...GOALS, family: 30 });
    closed.leave();
    await settle();

    const { portal, autosave, patches } = await openEditor(phone);
    expect(autosave.get().profile).toMatchObject({ draft: { diet: "vegan" }, weights: { family: 30 } });
    autosave.changeWeights({ ...GOALS, family: 30, service: 20 });
    await pause();
    expect(patches()).toEqual([{ diet: "vegan", heightCm: null }]);
    await portal.sent[0]?.succeed();

    const later = await openEditor(phone);
    await pause();
    expect(later.portal.sent).toHaveLength(0);
  });

  test("is nothing to the next member on the phone", async () => {
    const phone = new Map<string, string>();
    const closed = await openEditor(phone);
    closed.autosave.change({ diet: "vegan" });
    closed.leave();
    await settle();
    const { portal, autosave } = openPortal(phone);
    portal.account = { ...portal.account, id: "boris" };
    await autosave.open();
    await pause();
    expect(autosave.get().profile?.draft.diet).toBeNull();
    expect(portal.sent).toHaveLength(0);
    autosave.change({ diet: "vegetarian" });
    await pause();
    await portal.sent[0]?.succeed();

    const { patches } = await openEditor(phone);
    await pause();
    expect(patches()).toEqual([{ diet: "vegan" }]);
  });

  test("is forgotten when its member signs out and it can't be saved even then", async () => {
    const phone = new Map<string, string>();
    const { portal, autosave } = await openEditor(phone);
    autosave.change({ diet: "vegan" });
    await pause();
    await portal.sent[0]?.fail();
    const ended = autosave.endForSignOut();
    await settle();
    await portal.sent[1]?.fail();
    await ended;
    await jest.advanceTimersByTimeAsync(600_000);
    expect(portal.sent).toHaveLength(2);
    expect([...phone.values()].join()).not.toContain("vegan");

    // What an ended sign-in has left is no business of who signs out next.
    autosave.change({ diet: "vegetarian" });
    await pause();
    portal.signIn += 1;
    await autosave.endForSignOut();
    expect([...phone.values()].join()).toContain("vegetarian");
  });
});

describe("when someone else signs in", () => {
  test("nothing that waits goes out or is shown", async () => {
    const { portal, autosave, leave } = await openEditor();
    autosave.change({ diet: "vegan" });
    leave();
    await settle();
    await portal.sent[0]?.fail();
    portal.signIn += 1;
    portal.account = { ...portal.account, id: "boris" };
    await jest.advanceTimersByTimeAsync(600_000);
    await expect(autosave.saveStatus("Пеку хлеб")).rejects.toThrow();

    await autosave.open();
    expect(autosave.get()).toMatchObject({ saveError: null, profile: { draft: { diet: null } } });
    await jest.advanceTimersByTimeAsync(600_000);
    expect(portal.sent).toHaveLength(1);
    expect(portal.statusLines).toEqual([]);
  });

  test("the same member finds again what waited", async () => {
    const { portal, autosave, leave, patches } = await openEditor();
    autosave.change({ diet: "vegan" });
    leave();
    await settle();
    await portal.sent[0]?.fail();
    portal.signIn += 1;
    await autosave.open();
    await pause();
    expect(patches()[1]).toEqual({ diet: "vegan" });
  });
});

test("the answer to an overtaken load counts no more", async () => {
  const { portal, autosave } = openPortal();
  const first = autosave.open();
  await autosave.open();
  await first;
  expect(portal.loads).toBe(1);
  expect(autosave.get().loads).toBe(1);
});
