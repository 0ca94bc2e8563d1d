/*
 * Holds the browser's modules to the phone's in two ways that need each other. The type check
 * compares the exports of both modules of each pair listed in Twins, and the test, when run,
 * compares the number of pairs with the folder's contents. The number 48 joins the two: the
 * compiler ties it to the length of the list, the test to the count of files. The types leave
 * nothing behind at run time, so running the test alone finds no unfitting export.
 */
import { existsSync, readdirSync } from "node:fs";

/** The app is written against the phone's modules, so the browser's offer the same names with fitting types. */
type Twin<Phone, Browser extends Phone & Record<Exclude<keyof Browser, keyof Phone>, never>> = Browser;

/**
 * Each pair is checked where it is written. A name that the browser's module lacks fails against
 * Phone; a name that only the browser's has would need the type never, so an extra function or
 * constant fails as well. Exported types don't count, since typeof import sees values:
 * update-files.web.ts needs no FileDownload of its own.
 */
type Twins = [
  Twin<typeof import("./audio-mode"), typeof import("./audio-mode.web")>,
  Twin<typeof import("./audio-player"), typeof import("./audio-player.web")>,
  Twin<typeof import("./audio-recorder"), typeof import("./audio-recorder.web")>,
  Twin<typeof import("./back-arrow"), typeof import("./back-arrow.web")>,
  Twin<typeof import("./back-button"), typeof import("./back-button.web")>,
  Twin<typeof import("./background-tasks"), typeof import("./background-tasks.web")>,
  Twin<typeof import("./browser"), typeof import("./browser.web")>,
  Twin<typeof import("./build-config"), typeof import("./build-config.web")>,
  Twin<typeof import("./call-mark"), typeof import("./call-mark.web")>,
  Twin<typeof import("./calls-native"), typeof import("./calls-native.web")>,
  Twin<typeof import("./camera"), typeof import("./camera.web")>,
  Twin<typeof import("./device"), typeof import("./device.web")>,
  Twin<typeof import("./fading-view"), typeof import("./fading-view.web")>,
  Twin<typeof import("./file-hash"), typeof import("./file-hash.web")>,
  Twin<typeof import("./files"), typeof import("./files.web")>,
  Twin<typeof import("./fonts"), typeof import("./fonts.web")>,
  Twin<typeof import("./form-part"), typeof import("./form-part.web")>,
  Twin<typeof import("./gesture-root"), typeof import("./gesture-root.web")>,
  Twin<typeof import("./haptics"), typeof import("./haptics.web")>,
  Twin<typeof import("./in-call-audio"), typeof import("./in-call-audio.web")>,
  Twin<typeof import("./inline-frame"), typeof import("./inline-frame.web")>,
  Twin<typeof import("./installer"), typeof import("./installer.web")>,
  Twin<typeof import("./keyboard"), typeof import("./keyboard.web")>,
  Twin<typeof import("./local-notifications"), typeof import("./local-notifications.web")>,
  Twin<typeof import("./looped-sound"), typeof import("./looped-sound.web")>,
  Twin<typeof import("./media-picker"), typeof import("./media-picker.web")>,
  Twin<typeof import("./moving-view"), typeof import("./moving-view.web")>,
  Twin<typeof import("./network-state"), typeof import("./network-state.web")>,
  Twin<typeof import("./notification-settings"), typeof import("./notification-settings.web")>,
  Twin<typeof import("./place-on-screen"), typeof import("./place-on-screen.web")>,
  Twin<typeof import("./one-window"), typeof import("./one-window.web")>,
  Twin<typeof import("./picture-encoder"), typeof import("./picture-encoder.web")>,
  Twin<typeof import("./preload-images"), typeof import("./preload-images.web")>,
  Twin<typeof import("./pull-to-refresh"), typeof import("./pull-to-refresh.web")>,
  Twin<typeof import("./push-messaging"), typeof import("./push-messaging.web")>,
  Twin<typeof import("./remote-sound"), typeof import("./remote-sound.web")>,
  Twin<typeof import("./reply-text"), typeof import("./reply-text.web")>,
  Twin<typeof import("./screen-code"), typeof import("./screen-code.web")>,
  Twin<typeof import("./screen-reader"), typeof import("./screen-reader.web")>,
  Twin<typeof import("./secure-storage"), typeof import("./secure-storage.web")>,
  Twin<typeof import("./share"), typeof import("./share.web")>,
  Twin<typeof import("./speech"), typeof import("./speech.web")>,
  Twin<typeof import("./telegram"), typeof import("./telegram.web")>,
  Twin<typeof import("./trip-memory"), typeof import("./trip-memory.web")>,
  Twin<typeof import("./update-files"), typeof import("./update-files.web")>,
  Twin<typeof import("./video-clip"), typeof import("./video-clip.web")>,
  Twin<typeof import("./video-view"), typeof import("./video-view.web")>,
  Twin<typeof import("./webrtc"), typeof import("./webrtc.web")>,
];

/**
 * The length of a tuple type is a literal, here 48, so a pair added or removed without changing
 * this number no longer compiles.
 */
const compared: Twins["length"] = 48;

test("the type check compares every browser module with the phone's", () => {
  // Takes the modules directly in this folder: video-clip.web.tsx matches, video-clip.test.tsx and
  // video-clip.tsx don't.
  const browserModules = readdirSync(__dirname).filter((file) => /\.web\.tsx?$/.test(file));
  // A new browser module makes 49 files against 48 and fails here; raising the number then fails
  // the type check until its pair is listed. The next check drops .web from the name and keeps the
  // ending, so video-clip.web.tsx asks for video-clip.tsx.
  expect(browserModules).toHaveLength(compared);
  // With another ending the browser would take the phone's module.
  expect(browserModules.filter((file) => !existsSync(`${__dirname}/${file.replace(".web", "")}`))).toEqual(
    [],
  );
});
