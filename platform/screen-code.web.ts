// Brings the loader.
import "expo";
import { ctx } from "expo-router/_ctx";

/**
 * In the browser the code of a screen comes when it is first opened. React remembers a failure of that for good,
 * so a load on a broken connection goes on until the code is there.
 */
const LOADER = "__loadBundleAsync";
const LONGEST_PAUSE_MS = 8000;

const load: unknown = Reflect.get(globalThis, LOADER);
if (typeof load === "function") {
  Reflect.set(globalThis, LOADER, async (path: string) => {
    for (let pause = 500; ; pause = Math.min(pause * 2, LONGEST_PAUSE_MS)) {
      try {
        return await load(path);
      } catch {
        await new Promise((resolve) => setTimeout(resolve, pause));
      }
    }
  });
}

/** One screen after the other, so that none keeps the member waiting later on. */
export function loadScreensAhead(): void {
  void (async () => {
    for (const file of ctx.keys()) await ctx(file);
  })();
}
