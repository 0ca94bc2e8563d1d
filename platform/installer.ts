import { requireOptionalNativeModule } from "expo";
import { startActivityAsync } from "expo-intent-launcher";

import { onAppPhaseChange } from "./app-state";

const INSTALL = "android.intent.action.INSTALL_PACKAGE";
const APK = "application/vnd.android.package-archive";
/** Lets the installer read the file, and nobody else. */
const GRANT_READ = 1;

const ownDoor = requireOptionalNativeModule<{ open(contentUri: string): Promise<void> }>(
  "TalinkoraInstaller",
);

/** Completes when the member is back in the app. Fails when the installer can't be opened. */
export async function openInstaller(contentUri: string): Promise<void> {
  const back = watchReturn();
  try {
    await Promise.race([launch(contentUri, back.happened), back.happened]);
  } finally {
    back.stopWatching();
  }
}

/**
 * The launcher refuses while another page that it opened hasn't answered, and one that was swiped away never does: not
 * before the app starts anew. Our own door opens without an answer.
 */
async function launch(contentUri: string, back: Promise<void>): Promise<void> {
  try {
    await startActivityAsync(INSTALL, { data: contentUri, flags: GRANT_READ, type: APK });
  } catch (error) {
    if (!ownDoor) throw error;
    await ownDoor.open(contentUri);
    await back;
  }
}

function watchReturn(): { happened: Promise<void>; stopWatching: () => void } {
  let stopWatching = () => {};
  const happened = new Promise<void>((resolve) => {
    let away = false;
    stopWatching = onAppPhaseChange((phase) => {
      if (phase !== "active") away = true;
      else if (away) resolve();
    });
  });
  return { happened, stopWatching };
}
