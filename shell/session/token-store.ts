import { onDeletedElsewhere } from "@/platform/one-window";
import { secureStorage } from "@/platform/secure-storage";
import { errorForLog } from "@/shell/api/error-text";

export type TokenPair = { accessToken: string; refreshToken: string };

const ACCESS_KEY = "tk.accessToken";
const REFRESH_KEY = "tk.refreshToken";

/** Never fails: storage that can't be read is told apart from storage without a pair. */
export async function readTokens(): Promise<TokenPair | null | "unreadable"> {
  try {
    const [accessToken, refreshToken] = await Promise.all([
      secureStorage.getItem(ACCESS_KEY),
      secureStorage.getItem(REFRESH_KEY),
    ]);
    return accessToken && refreshToken ? { accessToken, refreshToken } : null;
  } catch (error) {
    console.warn("[token-store] secureStorage.getItem упал при чтении токенов:", errorForLog(error));
    return "unreadable";
  }
}

export async function writeTokens({ accessToken, refreshToken }: TokenPair): Promise<void> {
  await inOrder(() => [
    secureStorage.setItem(ACCESS_KEY, accessToken),
    secureStorage.setItem(REFRESH_KEY, refreshToken),
  ]);
}

export async function clearTokens(): Promise<void> {
  await inOrder(() => [secureStorage.deleteItem(ACCESS_KEY), secureStorage.deleteItem(REFRESH_KEY)]);
}

/** Another window of the browser has ended the sign-in. */
export const onTokensClearedElsewhere = (listener: () => void) => onDeletedElsewhere(REFRESH_KEY, listener);

/** A change waits for the one before it, so a sign-out never leaves half of an earlier write behind. */
let lastChange: Promise<unknown> = Promise.resolve();

async function inOrder(change: () => Promise<void>[]): Promise<void> {
  const done = lastChange.then(async () => {
    const outcomes = await Promise.allSettled(change());
    for (const outcome of outcomes) if (outcome.status === "rejected") throw outcome.reason;
  });
  lastChange = done.catch(() => undefined);
  await done;
}
