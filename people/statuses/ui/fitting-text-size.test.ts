import { fittingTextSize, LINE_HEIGHT } from "./fitting-text-size";

const room = { width: 364, height: 640 };

test.each([
  ["a word", "Доброе утро", 28],
  ["a poem of eleven verses", Array(11).fill("Над рекой\nтуман\nложится,\nспит трава.").join("\n\n"), 8],
])("%s is shown whole", (_case, text, size) => {
  expect(fittingTextSize(text, room, 1)).toBe(size);
  expect(text.split("\n").length * size * LINE_HEIGHT).toBeLessThanOrEqual(room.height);
});
