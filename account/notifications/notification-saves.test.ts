/*
 * Drives the saving of the two switches against a fake server. Its loads answer at once from
 * `server.stored`, while each save stays open until the test settles it, which makes the moments
 * between press and answer visible. `shown` is what the member sees, and `asked` lists the patches
 * in the order they were sent. The last two tests look at the switch values and notes alone.
 */
import type { NotificationPreferences } from "./notification-preferences-api";
import { createNotificationSaves, hasFailedSave } from "./notification-saves";
import { notificationSwitchCopy, notificationSwitchValues } from "./notification-switches";

type Answer = { succeed: (preferences: NotificationPreferences) => void; fail: () => void };

/** A server that answers each save when the test says so. */
async function openSwitches(stored: NotificationPreferences) {
  // Kept in an object because `load` reads it anew each time: a test replaces `stored` to change
  // what the next load finds.
  const server = { stored };
  const answers: Answer[] = [];
  const asked: object[] = [];
  const { preferences, saves, load, set } = createNotificationSaves({
    load: async () => server.stored,
    save: (patch) => {
      asked.push(patch);
      return new Promise((resolve, reject) =>
        answers.push({ succeed: resolve, fail: () => reject(new Error("refused")) }),
      );
    },
  });
  await load();
  const shown = () => {
    const { data } = preferences.get();
    // Waiting values lie over the stored ones, so a pressed switch shows its new position before
    // the server has answered.
    return data && notificationSwitchValues({ ...data, ...saves.get().waiting });
  };
  /** Answers the oldest save that is still open. */
  const answer = async (how: (to: Answer) => void) => {
    const next = answers.shift();
    if (!next) throw new Error("No save is under way");
    how(next);
    // setImmediate fires after the pending promise callbacks, so the settling, the reload after a
    // failure and the start of the next queued save are done before the test looks.
    await new Promise(setImmediate);
  };
  const saysFailed = () => {
    const { data } = preferences.get();
    return data && hasFailedSave(saves.get(), data);
  };
  return { server, asked, set, shown, answer, saysFailed };
}

const bothOn = { enabled: true, chat: true, calls: true };

test("of two switches pressed quickly, one refused, each ends as the server has it", async () => {
  const { asked, set, shown, answer, saysFailed } = await openSwitches(bothOn);
  void set("chat", false);
  void set("calls", false);
  // Chat is still waiting, so this press is ignored: the switch stays at false and no third patch
  // is queued.
  void set("chat", true);
  // `set` sends nothing by itself, since each save starts in a `then`. One turn is enough for the
  // first patch, and calls stay queued behind it.
  await Promise.resolve();
  expect(shown()).toEqual({ chat: false, calls: false });
  expect(asked).toEqual([{ chat: false }]);

  // The refusal drops only chat from the waiting values. Its stored true shows again, while calls
  // keep their unsaved false.
  await answer(({ fail }) => fail());
  expect(shown()).toEqual({ chat: true, calls: false });
  await answer(({ succeed }) => succeed({ ...bothOn, calls: false }));
  expect(shown()).toEqual({ chat: true, calls: false });
  // The success of one says nothing of the other.
  expect(saysFailed()).toBe(true);

  // A successful save of the same switch is what clears its failure.
  void set("chat", false);
  await Promise.resolve();
  await answer(({ succeed }) => succeed({ enabled: true, chat: false, calls: false }));
  expect(saysFailed()).toBe(false);
});

test("an answer leaves a switch that still waits as the member set it", async () => {
  const { set, shown, answer } = await openSwitches(bothOn);
  void set("chat", false);
  void set("calls", false);
  await Promise.resolve();
  // This reply still has calls on, as their save comes later. Taken without the waiting value on
  // top, it would make the switch jump back.
  await answer(({ succeed }) => succeed({ ...bothOn, chat: false }));
  expect(shown()).toEqual({ chat: false, calls: false });
});

test("a save whose answer was lost on the way is found out", async () => {
  const { server, set, shown, answer, saysFailed } = await openSwitches(bothOn);
  void set("calls", false);
  await Promise.resolve();
  // The server has stored the change although its answer will fail. The reload then finds calls at
  // false, the very value that was wanted, so no failure is told.
  server.stored = { ...bothOn, calls: false };
  await answer(({ fail }) => fail());
  expect(shown()).toEqual({ chat: true, calls: false });
  expect(saysFailed()).toBe(false);
});

test("what a screen that has closed was still saving shows on the next one", async () => {
  const former = await openSwitches(bothOn);
  void former.set("chat", false);
  await Promise.resolve();
  // This instance has its own server and has already loaded chat as on. It has to pick up the
  // change although its own `set` is never called.
  const { server, shown } = await openSwitches(bothOn);
  server.stored = { ...bothOn, chat: false };
  await former.answer(({ succeed }) => succeed(server.stored));
  expect(shown()).toEqual({ chat: false, calls: true });
});

test("calls follow the chat until they are set by themselves", () => {
  expect(notificationSwitchValues({ enabled: true, chat: false, calls: null })).toEqual({
    chat: false,
    calls: false,
  });
});

test("a switch that is off promises nothing of the other when that one is off too", () => {
  const notes = (values: { chat: boolean; calls: boolean }) =>
    notificationSwitchCopy(values).map(({ note }) => note);
  expect(notes({ chat: false, calls: true })[0]).toContain("Звонки при этом звонят");
  expect(notes({ chat: false, calls: false })).toEqual([
    "Сообщения телефон не показывает.",
    "О входящем звонке телефон молчит.",
  ]);
});
