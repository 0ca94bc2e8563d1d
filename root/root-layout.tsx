import { useEffect, useState } from "react";

import { FONT_FACES } from "./font-faces";
import { useLastingRoot } from "./lasting-root";
import { RootProviders, RootStack } from "./root-providers";

import { useFontFaces } from "@/platform/fonts";
import { hideSplash, keepSplash } from "@/platform/splash";

export const FONT_LOAD_TIMEOUT_MS = 3000;

keepSplash().catch(() => undefined);

export function shouldWaitForFonts(loaded: boolean, failed: boolean, timedOut: boolean): boolean {
  return !loaded && !failed && !timedOut;
}

/** The splash screen stays until the faces are there, have failed, or have taken too long. */
export function RootLayout() {
  const { loaded, error } = useFontFaces(FONT_FACES);
  const [timedOut, setTimedOut] = useState(false);
  const settled = loaded || error !== null;
  const waiting = shouldWaitForFonts(loaded, error !== null, timedOut);
  useLastingRoot();

  useEffect(() => {
    if (settled) return;
    const timer = setTimeout(() => {
      console.warn(
        `[fonts] useFonts не отдал ни loaded, ни error за ${FONT_LOAD_TIMEOUT_MS} мс — рендерим приложение без ожидания`,
      );
      setTimedOut(true);
    }, FONT_LOAD_TIMEOUT_MS);
    return () => clearTimeout(timer);
  }, [settled]);

  useEffect(() => {
    if (!error) return;
    console.warn("[fonts] useFonts вернул ошибку — рендерим приложение с тем, что успело загрузиться", error);
  }, [error]);

  useEffect(() => {
    if (!waiting) hideSplash().catch(() => undefined);
  }, [waiting]);

  if (waiting) return null;
  return (
    <RootProviders>
      <RootStack />
    </RootProviders>
  );
}
