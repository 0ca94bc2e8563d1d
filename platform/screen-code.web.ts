// Brings the loader.
import "expo";
import { ctx } from "expo-router/_ctx";

/**
 * In the browser the code of a screen comes when it is first opened. React remembers a failure of that for good,
 * so a load on a broken connection goes on until the code is there.
 */
const LOADER = "__loadBundleAsync";
const LONGEST_PAUSE_MS = 8000;
const ABOUT_AT_REST_MS = 2000;

const load: unknown = Reflect.get(globalThis, LOADER);
if (typeof load === "function") {
  const loadSurely = async (path: string) => {
    for (let pause = 500; ; pause = Math.min(pause * 2, LONGEST_PAUSE_MS)) {
      try {
        return await load(path);
      } catch {
        await new Promise((resolve) => setTimeout(resolve, pause));
      }
    }
  };
  // In this order: a screen whose own code is there already counts as complete when it is asked for once more.
  Reflect.set(globalThis, LOADER, async (path: string) => {
    await loadSharedCode(loadSurely);
    return loadSurely(path);
  });
}

/** What several screens use but not the first ones; the page names its file (`scripts/app-build.ts`). */
async function loadSharedCode(loadSurely: (path: string) => Promise<unknown>): Promise<void> {
  const file = document.querySelector<HTMLMetaElement>('meta[name="shared-code"]');
  if (file) await loadSurely(file.content);
}

/** One screen after the other, so that none keeps the member waiting later on; the screen that is open comes first. */
export function loadScreensAhead(): void {
  void (async () => {
    await new Promise((resolve) => {
      // Safari can't tell when a page has come to rest.
      if ("requestIdleCallback" in window) requestIdleCallback(resolve);
      else setTimeout(resolve, ABOUT_AT_REST_MS);
    });
    for (const file of ctx.keys()) await ctx(file);
  })();
}
