import { bookByline, bookLabel, chaptersText, trackDetails, trackLabel } from "./track-texts";

const track = { title: "Напев", artist: "Хор", durationSeconds: 3725 };
const bare = { title: "Напев", artist: null, durationSeconds: 0 };
const book = { title: "Дорога", author: "Ветров", reader: "Белова", chapterCount: 21 };

test.each([
  [trackDetails(track), "Хор · 1:02:05"],
  [trackDetails(bare), ""],
  [trackLabel(bare, "none"), "Напев"],
  [trackLabel(track, "playing", 3), "3. Напев, Хор, 1 ч 2 мин 5 с, Сейчас: играет"],
  [trackLabel(bare, "paused"), "Напев, Сейчас: пауза"],
  [bookByline({ author: null, reader: "Белова" }), "читает Белова"],
  [bookLabel(book), "Дорога, Ветров · читает Белова, 21 глава"],
  [bookLabel({ ...book, author: null, reader: null, chapterCount: 3 }), "Дорога, 3 главы"],
  [chaptersText(0), "0 глав"],
])("%j", (text, expected) => {
  expect(text).toBe(expected);
});
