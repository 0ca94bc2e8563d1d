import { useRouter } from "expo-router";
import { useEffect, useEffectEvent, useState } from "react";

import { createBlogApi } from "../blog-api";
import { leaveBlogNotice } from "../blog-notice";
import { blogComposerFor, type PublishedPost } from "./blog-composer";
import { validateBlogDraft } from "./blog-draft";

import { useSession } from "@/shell/session/session-context";
import { useStore } from "@/shell/store";
import { useUnfinishedWork } from "@/shell/unfinished-work";
import { useWhenInFront } from "@/shell/use-when-in-front";

/** The form of a new post. Once that is published, it gives way to the screen from which it was opened. */
export function useBlogComposer() {
  const router = useRouter();
  const session = useSession();
  const authorId = session.user?.id;
  const [composer] = useState(() => blogComposerFor(createBlogApi(session.api), session));
  const state = useStore(composer);
  const { draft, published } = state;
  const whenInFront = useWhenInFront();

  // Photos alone are work as well, and so is a post that has waited here for its author.
  useUnfinishedWork(() => published === null && validateBlogDraft(draft) !== "post_empty");
  useEffect(() => composer.open(), [composer]);
  useEffect(() => {
    if (authorId !== undefined) composer.start(authorId);
  }, [composer, authorId]);

  const leaveFor = useEffectEvent(({ id, notice }: PublishedPost) =>
    whenInFront(() => {
      composer.handOver();
      if (notice !== null) leaveBlogNotice(id, notice);
      else if (router.canGoBack()) return router.back();
      router.replace({ pathname: "/blog/post/[id]", params: { id } });
    }),
  );
  useEffect(() => {
    if (published) leaveFor(published);
  }, [published]);

  return { composer, state };
}
