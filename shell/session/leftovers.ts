import { deleteWorkFiles } from "@/platform/files";
import { forgetImages } from "@/platform/preload-images";
import { forgetChoice } from "@/shell/choosing";

/** Takes from the phone what a former member has looked at, recorded or picked. */
export function clearLeftovers(): void {
  forgetChoice();
  Promise.all([deleteWorkFiles(), forgetImages()]).catch((error: unknown) =>
    console.warn("[leftovers]", error),
  );
}
