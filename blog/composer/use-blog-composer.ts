import { useRouter } from "expo-router";
import { useEffect, useEffectEvent, useState } from "react";

import { createBlogApi } from "../blog-api";
import { leaveBlogNotice } from "../blog-notice";
import { blogComposerFor, type PublishedPost } from "./blog-composer";

import { useSession } from "@/shell/session/session-context";
import { useStore } from "@/shell/store";
import { useWhenInFront } from "@/shell/use-when-in-front";

/** The form of a new post. Once that is published, it gives way to the screen from which it was opened. */
export function useBlogComposer() {
  const router = useRouter();
  const session = useSession();
  const authorId = session.user?.id;
  const [composer] = useState(() => blogComposerFor(createBlogApi(session.api), session));
  const state = useStore(composer);
  const { published } = state;
  const whenInFront = useWhenInFront();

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
