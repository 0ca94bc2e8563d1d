import { useLocalSearchParams, useRouter } from "expo-router";
import { useState } from "react";

import { screenErrorText } from "@/shell/api/error-text";
import { useSession, type SignInProvider } from "@/shell/session/session-context";

/** The way from the login screen to the sign-in page, and what went wrong on it, here or on the way back. */
export function useLogin() {
  const router = useRouter();
  const { signIn, loginError } = useSession();
  const { error: returnedError } = useLocalSearchParams<{ error?: string }>();
  const [leavingFor, setLeavingFor] = useState<SignInProvider | null>(null);
  const [error, setError] = useState<string | null>(null);

  const reported = returnedError || loginError || null;
  const [lastReported, setLastReported] = useState<string | null>(null);
  if (reported !== lastReported) {
    setLastReported(reported);
    if (reported) setError(reported);
  }

  const start = async (provider: SignInProvider) => {
    setLeavingFor(provider);
    setError(null);
    // The same failure may come back from the next attempt; it must then count as a new one.
    if (returnedError) router.setParams({ error: undefined });
    try {
      await signIn(provider);
    } catch (failure) {
      setError(screenErrorText("app/login", failure, "Не удалось войти"));
    }
    setLeavingFor(null);
  };

  return { leavingFor, error, start: (provider: SignInProvider) => void start(provider) };
}
