import { lazy, Suspense } from "react";
import { View } from "react-native";

import { STRIP_HEIGHT } from "./strip-size";

/** Off for most members: its code comes only with its first showing and keeps no one's chats waiting. */
const BlogHomeStrip = lazy(async () => ({
  default: (await import("./blog-home-strip")).BlogHomeStrip,
}));

export function LateHomeStrip() {
  return (
    <Suspense fallback={<View style={{ height: STRIP_HEIGHT }} />}>
      <BlogHomeStrip />
    </Suspense>
  );
}
