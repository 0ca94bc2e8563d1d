/*
 * Checks that the accepted spellings of a post link lead to one address, and that ambiguous or
 * unusual ones give null.
 */
import { canonicalVkPostUrl } from "./vk-post-link";

const POST = "https://vk.com/wall-12_345";

// A "w" that repeats the post in the path passes, while a different, empty or second one refuses
// the link. An id of 21 digits is one too long. The parser shortens "/x/../wall1_2", so the path
// no longer equals the pasted text. Trailing spaces count towards the length limit, which applies
// before trimming.
test.each([
  ["https://vk.com/wall-12_345", POST],
  [" HTTPS://M.VK.RU/wall-12_345/?from=feed#top ", POST],
  ["https://www.vk.com/some.name?z=1&w=wall-12_345", POST],
  ["https://vk.com/some.name/?w=wall%2D12_345", POST],
  ["https://vk.com/wall-12_345?w=wall-12_345", POST],
  ["https://vk.com/wall-12_345?w=wall-12_346", null],
  ["https://vk.com/wall-12_345?w=", null],
  ["https://vk.com/name?w=wall1_2&w=wall1_2", null],
  ["https://vk.com/name?w=photo1_2", null],
  ["https://vk.com/name", null],
  ["https://vk.com/name/more?w=wall1_2", null],
  ["https://vk.com/?w=wall1_2", null],
  ["https://vk.com/wall01_2", null],
  [`https://vk.com/wall1_${"2".repeat(21)}`, null],
  ["https://vk.com/x/../wall1_2", null],
  ["https://vk.com/имя?w=wall1_2", null],
  ["http://vk.com/wall1_2", null],
  ["https://vk.com:443/wall1_2", null],
  ["https://me@vk.com/wall1_2", null],
  ["https://vk.com@example.org/wall1_2", null],
  ["https://vk.com.example.org/wall1_2", null],
  ["https://vk.com\\wall1_2", null],
  ["https://vk.com/wall1_2 3", null],
  ["https://vk.com/wall1_2\u0007", null],
  [`https://vk.com/wall1_2${" ".repeat(2048)}`, null],
  [["https://vk.com/wall1_2"], null],
])("%j leads to %j", (value, link) => {
  expect(canonicalVkPostUrl(value)).toBe(link);
});
