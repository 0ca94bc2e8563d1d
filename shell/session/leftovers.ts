import { forgetChoice } from "../picker-trip";

import { deleteWorkFiles } from "@/platform/files";
import { forgetImages } from "@/platform/preload-images";

/** Takes from the phone what a former member has looked at, recorded or picked. */
export function clearLeftovers(): void {
  forgetChoice();
  Promise.all([deleteWorkFiles(), forgetImages()]).catch((error: unknown) =>
    console.warn("[leftovers]", error),
  );
}
