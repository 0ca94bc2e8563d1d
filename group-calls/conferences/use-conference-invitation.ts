import { useIsFocused, useRouter } from "expo-router";
import { useEffect, useEffectEvent, useState } from "react";

import { createConferenceApi } from "./conference-api";
import type { ConferenceInvite } from "./conference-records";
import { conferenceScreenStep } from "./conference-rules";
import { pendingConference } from "./pending-conference";

import { useOnboardingGate } from "@/account/onboarding/onboarding-gate";
import { screenErrorText } from "@/shell/api/error-text";
import { returnToRoom } from "@/shell/open-rooms";
import { useSession } from "@/shell/session/session-context";
import { settleWithin } from "@/shell/settle-within";

const SCREEN = "app/j/[token]";
/** For the record that tells whether the member still owes the questionnaire. */
const RECORD_LIMIT_MS = 5000;

/**
 * Follows an invitation: members go straight in, guests are told whom they will meet. The hook is for one visitor;
 * whoever has signed in or out meanwhile opens the invitation anew.
 */
export function useConferenceInvitation(token: string | null) {
  const router = useRouter();
  const inFront = useIsFocused();
  const { status, user, api, reloadUser } = useSession();
  const owesAnswers = useOnboardingGate().visible;
  const [invite, setInvite] = useState<ConferenceInvite | null>(null);
  const [error, setError] = useState(token === null ? "Такой конференции нет" : null);
  const [conversationId, setConversationId] = useState<string | null>(null);
  const signedIn = status === "signed";

  const awaitRecord = useEffectEvent(async () => {
    if (user === null) await settleWithin(reloadUser(), RECORD_LIMIT_MS);
  });

  useEffect(() => {
    if (token === null) return;
    const conferences = createConferenceApi(api);
    let awaited = true;
    let fallback = "Ссылка не открылась";
    const follow = async () => {
      const found = await conferences.invite(token);
      if (!awaited) return;
      setInvite(found);
      if (!signedIn || found.denial) return;
      fallback = "Не получилось войти";
      const entry = await conferences.join(token);
      await awaitRecord();
      if (awaited) setConversationId(entry.conversationId);
    };
    follow().catch((failure: unknown) => {
      if (awaited) setError(screenErrorText(SCREEN, failure, fallback));
    });
    return () => {
      awaited = false;
    };
  }, [token, api, signedIn]);

  /** Whatever else was opened meanwhile, another invitation for one, must not come up again on the way. */
  const leaveFor = (path: "/login" | "/onboarding") => {
    pendingConference.remember(token);
    if (router.canDismiss()) router.dismissAll();
    router.dismissTo(path);
  };

  const enter = useEffectEvent((id: string) => {
    // The chat is closed to newcomers until they have answered the questionnaire.
    if (owesAnswers) leaveFor("/onboarding");
    else if (!returnToRoom(id)) router.replace({ pathname: "/chat/[id]", params: { id } });
  });
  useEffect(() => {
    if (inFront && conversationId !== null) enter(conversationId);
  }, [inFront, conversationId]);

  return {
    invite,
    step: conferenceScreenStep({ signedIn, invite, error }),
    signIn: () => leaveFor("/login"),
  };
}
