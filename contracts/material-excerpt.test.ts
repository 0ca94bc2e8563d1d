/*
 * Checks how HTML becomes a short plain text: tags go, character references are decoded once, and
 * long text is cut.
 */
import { toMaterialExcerpt } from "./material-excerpt";

test.each([
  ["раз<br />два", "раз два"],
  ["а</P >б", "а б"],
  ["а<br class='x'>б<b>в</b>", "абв"],
  ["1 < 2", "1 < 2"],
  ["&AMP;&laquo;да&raquo;", "&«да»"],
  ["&#x1F338;&#1046;", "🌸Ж"],
  ["&#xD800; &#1114112; &constructor;", "&#xD800; &#1114112; &constructor;"],
  ["&lt;b&gt; &amp;lt;", "<b> &lt;"],
  ["пере&shy;нос&nbsp;\n строки ", "перенос строки"],
  ["<b></b>", null],
  ["", null],
  [null, null],
])("%j reads %j", (html, text) => {
  expect(toMaterialExcerpt(html)).toBe(text);
});

// The limit includes the ellipsis, so 601 letters become 599 and the sign. A space at index 300
// isn't past half of 600, hence the cut inside the word.
test("a long text is cut at a word that ends in its second half", () => {
  expect(toMaterialExcerpt("а".repeat(600))).toBe("а".repeat(600));
  expect(toMaterialExcerpt("а".repeat(601))).toBe(`${"а".repeat(599)}…`);
  expect(toMaterialExcerpt(`${"а".repeat(300)} ${"б".repeat(400)}`)).toHaveLength(600);
  expect(toMaterialExcerpt(`${"а".repeat(301)} ${"б".repeat(400)}`)).toBe(`${"а".repeat(301)}…`);
  expect(toMaterialExcerpt("раз, два — три", 12)).toBe("раз, два…");
  // Three code units would split the second flower; its first half is dropped.
  expect(toMaterialExcerpt("🌸🌸🌸", 4)).toBe("🌸…");
});

test("signs that open no tag don't hold the reader up", () => {
  const started = performance.now();
  toMaterialExcerpt("<".repeat(300_000));
  expect(performance.now() - started).toBeLessThan(1000);
});
