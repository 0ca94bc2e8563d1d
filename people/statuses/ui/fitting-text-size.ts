const LARGEST = 28;
const SMALLEST = 8;
/** Of the display font, as parts of its size. */
const LETTER_WIDTH = 0.74;
export const LINE_HEIGHT = 1.4;
/** Words that don't fit go to the next line and leave their room empty. */
const FILLED = 0.85;

/** The size at which the whole text can be read at once: it can't be scrolled. */
export function fittingTextSize(
  text: string,
  { width, height }: { width: number; height: number },
  fontScale: number,
): number {
  const paragraphs = text.split("\n");
  for (let size = Math.round(LARGEST * fontScale); size > SMALLEST; size -= 1) {
    const lettersALine = Math.max(1, Math.floor((width * FILLED) / (size * LETTER_WIDTH)));
    const lines = paragraphs.reduce(
      (count, { length }) => count + Math.max(1, Math.ceil(length / lettersALine)),
      0,
    );
    if (lines * size * LINE_HEIGHT <= height) return size;
  }
  return SMALLEST;
}
