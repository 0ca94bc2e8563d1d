export const LABEL_TARGET_SIDE = 1600;
/** A picture that is too large at the first is taken again at the next. */
const LABEL_QUALITY_STEPS = [0.6, 0.3];
export const LABEL_MAX_BYTES = 4 * 1024 * 1024;

export const LABEL_FAILED_MESSAGE = "Снимок не получился — попробуйте ещё раз.";
export const LABEL_TOO_BIG_MESSAGE =
  "Снимок слишком большой даже после сжатия. Подойдите ближе к составу — в кадр не нужна вся упаковка.";

export type LabelShot = { kind: "taken"; imageDataUrl: string } | { kind: "failed"; message: string };

/** A photo of the label that is small enough to be sent. `takePicture` gives a JPEG as Base64 text. */
export async function takeLabelShot(takePicture: (quality: number) => Promise<string>): Promise<LabelShot> {
  for (const quality of LABEL_QUALITY_STEPS) {
    const base64 = await takePicture(quality).catch(() => "");
    if (base64 === "") return { kind: "failed", message: LABEL_FAILED_MESSAGE };
    const bytes = Math.floor((base64.length * 3) / 4);
    if (bytes <= LABEL_MAX_BYTES) {
      return { kind: "taken", imageDataUrl: `data:image/jpeg;base64,${base64}` };
    }
  }
  return { kind: "failed", message: LABEL_TOO_BIG_MESSAGE };
}
