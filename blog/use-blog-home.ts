/*
 * Loads the home posts and keeps them in step with changes announced elsewhere in the app. One
 * subscription lasts as long as the component and edits what is shown; another lasts as long as a
 * request and collects changes to replay on its answer.
 */
import { useEffect, useState } from "react";

import { createBlogApi, type BlogHomeAnswer } from "./blog-api";
import { subscribeBlogChanges, type BlogChange } from "./blog-changes";
import { blogHomeAfter, replayOnBlogHome } from "./blog-home";

import { useReloadWhenOnline } from "@/shell/connectivity/use-connectivity";
import { useSession } from "@/shell/session/session-context";
import { useInView } from "@/shell/use-app-in-front";

/** The fresh posts, loaded whenever the screen comes into view. They follow what the member does meanwhile. */
export function useBlogHome(): { home: BlogHomeAnswer | null; failed: boolean } {
  const { api, user } = useSession();
  const userId = user?.id;
  const inView = useInView();
  const [home, setHome] = useState<BlogHomeAnswer | null>(null);
  const [failed, setFailed] = useState(false);
  const [attempt, setAttempt] = useState(0);
  useReloadWhenOnline(failed, () => setAttempt((current) => current + 1));

  // While nothing is shown yet, null stays null and the change is left to the replay below.
  useEffect(
    () => subscribeBlogChanges((change) => setHome((shown) => shown && blogHomeAfter(shown, change))),
    [],
  );

  useEffect(() => {
    if (!inView || userId === undefined) return;
    // The answer replaces `home` whole and may have been put together before these changes, so
    // they are applied to it again in the order they came.
    const meanwhile: BlogChange[] = [];
    const stopListening = subscribeBlogChanges((change) => meanwhile.push(change));
    let latest = true;
    createBlogApi(api)
      .home()
      .then(
        (answer) => {
          if (!latest) return;
          setHome(meanwhile.reduce(replayOnBlogHome, answer));
          setFailed(false);
        },
        () => latest && setFailed(true),
      )
      .finally(stopListening);
    return () => {
      // An answer or failure of an outdated request is then ignored, so it can't overwrite a newer
      // one.
      latest = false;
    };
  }, [inView, api, userId, attempt]);

  return { home, failed };
}
