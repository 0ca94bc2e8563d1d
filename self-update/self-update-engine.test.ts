/*
 * Drives the whole update engine against the fake phone, from a press to the file in the
 * installer, and the checks for a new version as well. startProcess loads everything afresh, and
 * openSection makes an engine; several made from one process share its module state. A test holds
 * chosen steps with phone.slow, presses buttons in between, ends the steps and lets settle run the
 * rest before it looks at phases, files and requests.
 */
import { createHash } from "node:crypto";

import { FILE_CORRUPTED_MESSAGE } from "./download-state";
import type { AppManifest } from "./release-manifest";

// Each of these factories requires the fake only when the mocked module is loaded. After a reset
// of the modules the engine therefore gets the same new phone that the test holds.
jest.mock("@/platform/update-files", () => require("./fake-update-phone").updateFiles);
jest.mock("@/platform/installer", () => require("./fake-update-phone").installer);
jest.mock("@/platform/network-state", () => require("./fake-update-phone").networkState);
// Without a native module the digest is computed by reading the file, so the checks pass through
// the "reading" steps that a test can hold.
jest.mock("@/platform/file-hash", () => ({ nativeFileHash: null }));
jest.mock("@/platform/secure-storage", () => ({
  secureStorage: require("./fake-update-phone").secureStorage,
}));
jest.mock("@/platform/build-config", () => ({ buildConfig: require("./fake-update-phone").buildConfig }));
jest.mock("@/shell/api/http", () => ({ sendHttp: require("./fake-update-phone").sendHttp }));

const DISMISSED = "tk.selfUpdate.dismissedUntilVersionCode";

/**
 * Versions 42 and 43 both give 19 bytes, so their size doesn't tell them apart and the digest has
 * to.
 */
const fileOf = (versionCode: number) => Buffer.from(`The app, version ${versionCode}`);

/**
 * Size and digest are taken from the real bytes, so the manifest fits the served file until a test
 * serves something else.
 */
function release(versionCode: number): AppManifest {
  const file = fileOf(versionCode);
  return {
    versionName: `1.${versionCode}`,
    versionCode,
    sizeBytes: file.length,
    sha256: createHash("sha256").update(file).digest("hex"),
    url: `https://files.test/${versionCode}.apk`,
    commit: "abc",
    builtAt: "2026-03-02",
    minAndroid: "7",
  };
}

/** The app just started, with the portal offering version 42 to a phone that has 41. */
function startProcess() {
  // Has to come before both requires: it empties the module registry, so the engine loses what it
  // remembered and meets a phone with no files, no stored values and no requests.
  jest.resetModules();
  const { phone } = require("./fake-update-phone") as typeof import("./fake-update-phone");
  const { SelfUpdateEngine } = require("./self-update-engine") as typeof import("./self-update-engine");
  phone.manifest = release(42);
  for (const code of [42, 43]) phone.served.set(release(code).url, fileOf(code));
  return { phone, openSection: () => new SelfUpdateEngine() };
}

/** Until everything that doesn't wait for the test has happened. */
const settle = async () => {
  // A turn lets the promise callbacks that are ready run to their end; three of them leave room
  // for work that itself waits for a turn.
  for (let turn = 0; turn < 3; turn += 1) await new Promise((resolve) => setImmediate(resolve));
};

test("an update is downloaded, checked and handed to the installer, which can be opened again", async () => {
  const { phone, openSection } = startProcess();
  const section = openSection();
  await section.beginDownload(release(42));
  await settle();
  expect(section.downloadState.get()).toMatchObject({ phase: "ready", bytesVerified: fileOf(42).length });
  phone.slow.add("installer");
  // The second press comes while the first is still under way and must not open the installer
  // again: a single entry in handedOver is expected below.
  void section.installNow();
  void section.installNow();
  await settle();
  expect(section.downloadState.get().phase).toBe("installing");
  phone.end("installer");
  await settle();
  expect(section.downloadState.get().phase).toBe("ready");
  expect(phone.handedOver).toEqual([{ name: "talinkora-update-42.apk", bytes: fileOf(42) }]);
});

// The changed file has the right 19 bytes in length, so only its digest gives it away. The others
// have 18 and 20.
test.each([
  ["changed", Buffer.from("The app, version 4!")],
  ["cut", fileOf(42).subarray(1)],
  ["longer", Buffer.concat([fileOf(42), Buffer.of(0)])],
])("a %s file is refused and deleted, and can be asked for again", async (_what, file) => {
  const { phone, openSection } = startProcess();
  const section = openSection();
  phone.served.set(release(42).url, file);
  await section.beginDownload(release(42));
  await settle();
  expect(section.downloadState.get()).toMatchObject({ phase: "error", errorMessage: FILE_CORRUPTED_MESSAGE });
  expect(phone.files.size).toBe(0);
  // Pressing install after the refusal must do nothing, as there is no checked file.
  await section.installNow();
  expect(phone.handedOver).toEqual([]);

  phone.served.set(release(42).url, fileOf(42));
  // Needs no manifest: the engine still knows which release was asked for.
  await section.retryDownload();
  await settle();
  expect(section.downloadState.get().phase).toBe("ready");
});

test("a cancel while the network is being asked holds, and a double press starts one download", async () => {
  const { phone, openSection } = startProcess();
  const section = openSection();
  phone.slow.add("network").add("transfer");
  void section.beginDownload(release(42));
  void section.cancelDownload();
  phone.end("network");
  await settle();
  expect(section.downloadState.get().phase).toBe("cancelled");
  // Nothing waits, so the late answer about the network hasn't begun a transfer.
  expect(phone.waiting).toEqual([]);

  void section.beginDownload(release(42));
  void section.beginDownload(release(42));
  // Ended twice in case both presses have asked. However many answers come, one transfer may
  // follow.
  phone.end("network");
  phone.end("network");
  await settle();
  expect(phone.waiting.map(({ thing }) => thing)).toEqual(["transfer"]);
});

test("an installer that doesn't open says so, and the member can begin anew", async () => {
  const { phone, openSection } = startProcess();
  const section = openSection();
  await section.beginDownload(release(42));
  await settle();
  phone.hasInstaller = false;
  await section.installNow();
  expect(section.downloadState.get()).toMatchObject({
    phase: "error",
    errorMessage: "Не удалось открыть системный установщик. Попробуйте ещё раз.",
  });
  // The error has dropped the address of the file, so the way back to ready has to work without
  // it.
  await section.retryDownload();
  await settle();
  expect(section.downloadState.get().phase).toBe("ready");
});

test("the answer about Wi-Fi holds for the press that asked for it", async () => {
  const { phone, openSection } = startProcess();
  const section = openSection();
  phone.slow.add("network");
  void section.beginDownload(release(42));
  void section.cancelDownload();
  void section.beginDownload(release(42));
  // This ends the question of the first press with Wi-Fi, and the next end answers the second
  // press with mobile data. If the first answer counted for both, a download would begin without
  // the member's consent.
  phone.end("network");
  phone.isOnWifi = false;
  phone.end("network");
  await settle();
  expect(section.downloadState.get().phase).toBe("confirm-metered");
});

test("over mobile data the member agrees first", async () => {
  const { phone, openSection } = startProcess();
  const section = openSection();
  phone.isOnWifi = false;
  await section.beginDownload(release(42));
  await settle();
  expect(section.downloadState.get().phase).toBe("confirm-metered");
  // The fake writes half a file as soon as a transfer begins, so an empty phone proves that none
  // has begun.
  expect(phone.files.size).toBe(0);
  section.confirmMeteredDownload();
  await settle();
  expect(section.downloadState.get().phase).toBe("ready");
});

test.each(["transfer", "reading"] as const)("a cancel during the %s leaves no file behind", async (thing) => {
  const { phone, openSection } = startProcess();
  const section = openSection();
  phone.slow.add(thing);
  await section.beginDownload(release(42));
  await settle();
  void section.cancelDownload();
  expect(section.downloadState.get().phase).toBe("cancelled");
  // The fake writes the half once more at this end, so the file must be deleted after the transfer
  // is over. A held reading is left waiting instead, and the cancel has to remove the file without
  // it.
  if (thing === "transfer") phone.end(thing);
  await settle();
  expect(section.downloadState.get().phase).toBe("cancelled");
  expect(phone.files.size).toBe(0);

  // What still comes from the old one doesn't disturb the next.
  await section.beginDownload(release(42));
  // Steps of one kind end oldest first, so a reading left over from the cancelled download is
  // ended before those of the new one.
  for (let turn = 0; turn < 3; turn += 1) {
    phone.end(thing);
    await settle();
  }
  expect(section.downloadState.get().phase).toBe("ready");
});

test("the download of a section that is gone gives way to a new one", async () => {
  const { phone, openSection } = startProcess();
  const [former, section] = [openSection(), openSection()];
  phone.slow.add("transfer");
  await former.beginDownload(release(42));
  await settle();
  await section.beginDownload(release(42));
  // Ends the transfer of the former section, which began first; the end further down is for the
  // new section's.
  phone.end("transfer");
  await settle();
  expect(former.downloadState.get().phase).toBe("cancelled");
  expect(section.downloadState.get().phase).toBe("downloading");
  phone.end("transfer");
  await settle();
  expect(section.downloadState.get().phase).toBe("ready");
});

// Presses buttons and ends steps in a random order, and then checks each file that reached the
// installer. The bytes are compared as they were at the moment of handing over, so a file swapped
// or deleted after its check would show.
test("only the published file reaches the installer, whatever is pressed, cancelled and left over", async () => {
  const { phone, openSection } = startProcess();
  let random = 1;
  const below = (limit: number) => {
    // The seed is fixed, so the numbers come in the same order in each run. The low bits of such a
    // generator repeat quickly, which is why the result leaves out the lowest eight.
    random = (Math.imul(random, 1103515245) + 12345) >>> 0;
    return (random >>> 8) % limit;
  };
  // Nearly each step of a download waits here, so a press can fall between any two of them. Only
  // the manifest isn't held.
  phone.slow = new Set(["network", "listing", "transfer", "reading", "installer"]);
  let [former, section] = [openSection(), openSection()];
  const deeds: (() => unknown)[] = [
    () => section.beginDownload(release(42 + below(2))),
    () => section.confirmMeteredDownload(),
    () => section.retryDownload(),
    () => section.installNow(),
    () => former.installNow(),
    () => below(3) === 0 && section.cancelDownload(),
    () => {
      // The present section becomes the former one, whose install button can still be pressed,
      // while its downloads may still be running.
      if (below(3) === 0) [former, section] = [section, openSection()];
    },
    () => {
      phone.isOnWifi = !phone.isOnWifi;
      const code = 42 + below(2);
      // Two of the four choices are the right file, one is spoilt, and one is the other version:
      // 85 - 42 is 43, and 85 - 43 is 42.
      const files = [fileOf(code), fileOf(code), Buffer.from("spoilt"), fileOf(85 - code)];
      phone.served.set(release(code).url, files[below(files.length)] ?? fileOf(code));
    },
  ];
  for (let step = 0; step < 15_000; step += 1) {
    const waiting = phone.waiting[below(Math.max(1, phone.waiting.length))];
    // With a step waiting, two draws in three end one, so downloads get on; otherwise a button is
    // pressed or the surroundings change.
    if (waiting && below(3) > 0) phone.end(waiting.thing);
    else void deeds[below(deeds.length)]?.();
    await new Promise((resolve) => setImmediate(resolve));
  }
  // Guards the check below, which would pass without proving anything if hardly a file got this
  // far.
  expect(phone.handedOver.length).toBeGreaterThan(100);
  for (const { name, bytes } of phone.handedOver) {
    // The number in the file's name says which version it must hold.
    expect(bytes?.toString()).toBe(fileOf(Number(/\d+/.exec(name)?.[0])).toString());
  }
});

test("the app looks once by itself, without a token, and speaks up only with an offer", async () => {
  const { phone, openSection } = startProcess();
  // A file left over from the version that is already installed; the check has to clear it away.
  phone.files.set("file:///cache/talinkora-update-41.apk", fileOf(41));
  const section = openSection();
  await section.checkByItself();
  expect(section.checkState.get()).toMatchObject({ decision: { kind: "available" } });
  expect(phone.files.size).toBe(0);
  // A second section in the same process sends no further request: the list below holds just one.
  await openSection().checkByItself();
  // The headers are compared as a whole, so a token added to them would fail here.
  expect(phone.requests).toEqual([
    {
      url: "https://api.test/notifications/app-release/ru-site/latest.json",
      headers: { Accept: "application/json" },
    },
  ]);
  // Showing an offer stores nothing; only putting it off does.
  expect(phone.stored.size).toBe(0);

  const offline = startProcess();
  offline.phone.manifest = null;
  const quiet = offline.openSection();
  await quiet.checkByItself();
  // The same failure stays silent when nobody asked and is named when the member did.
  expect(quiet.checkState.get()).toEqual({ kind: "idle" });
  await quiet.checkForUpdate();
  expect(quiet.checkState.get()).toEqual({ kind: "check-error", reason: "network" });

  const fromStore = startProcess();
  fromStore.phone.channel = "store";
  await fromStore.openSection().checkByItself();
  expect(fromStore.phone.requests).toEqual([]);
});

test("an update put off is offered again by hand, and when there is a newer one", async () => {
  const first = startProcess();
  const section = first.openSection();
  await section.checkForUpdate();
  await section.dismiss(release(42));
  expect(section.checkState.get()).toMatchObject({ decision: { kind: "dismissed" } });
  // Asking by hand passes over the version put off, which stays stored for the next start.
  await section.checkForUpdate();
  expect(section.checkState.get()).toMatchObject({ decision: { kind: "available" } });

  for (const [published, shown] of [
    [42, "idle"],
    [43, "checked"],
  ] as const) {
    const { phone, openSection } = startProcess();
    // The new process has an empty storage, so the stored answer is carried over as a real restart
    // would keep it.
    phone.stored.set(DISMISSED, first.phone.stored.get(DISMISSED) ?? "");
    phone.manifest = release(published);
    const later = openSection();
    await later.checkByItself();
    expect(later.checkState.get().kind).toBe(shown);
  }
});

test("a check by hand has the last word over the one that nobody asked for", async () => {
  const { phone, openSection } = startProcess();
  const section = openSection();
  // Both checks wait for their answers, which end in the order of asking.
  phone.slow.add("manifest");
  void section.checkByItself();
  await settle();
  void section.checkForUpdate();
  phone.end("manifest");
  await settle();
  // The quiet check has got version 42 by now, but its offer must not show while the member's own
  // check is running.
  expect(section.checkState.get()).toEqual({ kind: "checking" });
  // The answer is made when the step ends, so only the check by hand sees version 41, the
  // installed one.
  phone.manifest = release(41);
  phone.end("manifest");
  await settle();
  expect(section.checkState.get()).toEqual({ kind: "checked", decision: { kind: "up-to-date" } });
});

test("without a version of its own the app asks nobody", async () => {
  const { phone, openSection } = startProcess();
  phone.installedVersionCode = undefined;
  const section = openSection();
  await section.checkForUpdate();
  expect(section.checkState.get()).toEqual({ kind: "check-error", reason: "version-unknown" });
  // With no number to compare a manifest with, the check ends before any request.
  expect(phone.requests).toEqual([]);
});
