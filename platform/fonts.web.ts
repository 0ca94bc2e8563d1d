import type { FontLoad } from "./fonts";

import { Asset } from "expo-asset";
import { useEffect } from "react";

/** A page is drawn at once in the browser's own face and changes over as the faces that it shows arrive. */
export function useFontFaces(faces: Record<string, number>): FontLoad {
  useEffect(() => {
    const style = document.createElement("style");
    style.textContent = Object.entries(faces)
      .map(
        ([name, file]) =>
          `@font-face { font-family: "${name}"; src: url("${Asset.fromModule(file).uri}"); font-display: swap; }`,
      )
      .join("\n");
    document.head.append(style);
    return () => style.remove();
  }, [faces]);
  return { loaded: true, error: null };
}
