import { useEffect, useEffectEvent, useState } from "react";

import type { UnionApi } from "../union-api";
import { createGallery, type Gallery } from "./gallery";

import { useSession } from "@/shell/session/session-context";
import { useStore } from "@/shell/store";
import { useLoadedRecord } from "@/shell/use-loaded-record";

/** An upload goes on when its screen closes, and is still seen when the member comes back. */
let latest: { gallery: Gallery; signIn: unknown } | null = null;

function galleryOf(api: UnionApi, signInMark: () => unknown): Gallery {
  const signIn = signInMark();
  if (latest && latest.signIn === signIn) return latest.gallery;
  const gallery = createGallery(api, signInMark);
  latest = { gallery, signIn };
  return gallery;
}

/** The member's photos with the ways to change them. */
export function useGallery(api: UnionApi, onChanged: () => void) {
  const { signInMark } = useSession();
  const [gallery] = useState(() => galleryOf(api, signInMark));
  const { data, error, loading } = useLoadedRecord(gallery.photos);
  const work = useStore(gallery);
  const tell = useEffectEvent(onChanged);
  useEffect(() => gallery.open(() => tell()), [gallery]);
  return { gallery, data, error, loading, work };
}
