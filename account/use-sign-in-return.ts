import { useLocalSearchParams, useNavigation, useRouter } from "expo-router";
import { useEffect, useEffectEvent } from "react";

import { screenErrorText } from "@/shell/api/error-text";
import { useSession } from "@/shell/session/session-context";
import { appAuthRedirect } from "@/shell/variant/app-variant";
import { withQuery } from "@/shell/url";

/** Completes the sign-in with which the browser came back to the current screen, and leaves the screen. */
export function useSignInReturn() {
  const params = useLocalSearchParams();
  const router = useRouter();
  const navigation = useNavigation();
  const { status, completeSignIn, getAccessToken } = useSession();

  const finish = useEffectEvent(async () => {
    let error: string | undefined;
    try {
      await completeSignIn(returnAddress(params));
    } catch (failure) {
      error = screenErrorText("app/auth", failure, "Не удалось войти");
    }
    if (!navigation.isFocused()) return;
    if (error === undefined && getAccessToken()) router.replace("/");
    // Still a guest: the app was restarted meanwhile and can't use this return, or the login screen is using it.
    else router.dismissTo({ pathname: "/login", params: { error } });
  });
  useEffect(() => {
    if (status !== "loading") void finish();
  }, [status]);
}

function returnAddress({ code, error }: Record<string, string | string[]>): string {
  const given = (value: string | string[] | undefined) => (typeof value === "string" ? value : null);
  return withQuery(appAuthRedirect(), { code: given(code), error: given(error) });
}
