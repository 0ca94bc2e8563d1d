import { useEffect, useRef, useState } from "react";

import { takeLabelShot } from "./label-shot";
import { describeScanError } from "./scan-errors";
import { createWellnessApi, type ScanResult } from "./wellness-api";

import { logErrorDetails } from "@/shell/api/error-text";
import { useSession } from "@/shell/session/session-context";
import { useSingleAction } from "@/shell/use-single-action";

export type LabelAnswer = {
  result: ScanResult;
  ingredientsRaw: string;
  /** The photo that the ingredients were read from. */
  imageDataUrl: string;
};

export type LabelStage =
  | { kind: "aim"; /** Why the last photo gave no answer. */ message: string | null }
  | { kind: "reading"; imageDataUrl: string }
  | { kind: "answer"; answer: LabelAnswer };

const AIM: LabelStage = { kind: "aim", message: null };

/** From the photo of a label to the verdict on what is written there. */
export function useLabelShot() {
  const { api } = useSession();
  const [stage, setStage] = useState(AIM);
  const { busy, run } = useSingleAction();
  const isOpen = useRef(false);
  useEffect(() => {
    isOpen.current = true;
    return () => void (isOpen.current = false);
  }, []);

  const shoot = async (takePicture: (quality: number) => Promise<string>) => {
    setStage(AIM);
    const shot = await takeLabelShot(takePicture);
    // Who has left wants no photo sent.
    if (!isOpen.current) return;
    if (shot.kind === "failed") {
      setStage({ kind: "aim", message: shot.message });
      return;
    }
    const { imageDataUrl } = shot;
    setStage({ kind: "reading", imageDataUrl });
    const wellness = createWellnessApi(api);
    try {
      const { ingredientsRaw } = await wellness.recognize(imageDataUrl);
      const result = await wellness.scan({ kind: "photo", ingredientsRaw });
      setStage({ kind: "answer", answer: { result, ingredientsRaw, imageDataUrl } });
    } catch (error) {
      logErrorDetails("app/wellness/label/[barcode]", error);
      setStage({ kind: "aim", message: describeScanError(error).message });
    }
  };
  return {
    stage,
    /** From the press to the answer, also while a second picture is taken. */
    shooting: busy,
    shoot: (takePicture: (quality: number) => Promise<string>) => run(() => shoot(takePicture)),
    aimAgain: () => setStage(AIM),
  };
}
