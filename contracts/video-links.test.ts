/*
 * Runs pasted links through the whole way from parsing to the player's address, and checks the
 * provider and id once on their own.
 */
import { videoEmbedUrl, videoSource } from "./video-links";

const YOUTUBE = "https://youtube.com/embed/dQw4w9WgXcQ?playsinline=1";
const RUTUBE = "https://rutube.ru/play/embed/0a1b2c3d4e5f/";

// "abcde" has five characters, one below the minimum. "%22" stays escaped in the path, and its
// percent sign fails the id pattern. "/watch/" with a slash at the end is not the path "/watch",
// so its query is never read.
test.each([
  ["https://www.youtube.com/watch?v=dQw4w9WgXcQ&t=5", YOUTUBE],
  ["https://M.YouTube.com/shorts/dQw4w9WgXcQ", YOUTUBE],
  ["https://youtube.com/live/dQw4w9WgXcQ", YOUTUBE],
  ["https://youtu.be/dQw4w9WgXcQ?si=1", YOUTUBE],
  ["https://rutube.ru/video/0a1b2c3d4e5f/", RUTUBE],
  ["https://rutube.ru/play/embed/0a1b2c3d4e5f", RUTUBE],
  ["https://youtube.com/watch", null],
  ["https://youtube.com/watch/?v=dQw4w9WgXcQ", null],
  ["https://youtube.com/@channel", null],
  ["https://youtu.be/", null],
  ["https://youtu.be/abcde", null],
  ["https://youtu.be/abc%22def", null],
  ["https://rutube.ru/channel/0a1b2c3d4e5f", null],
  ["https://youtube.com.example.org/watch?v=dQw4w9WgXcQ", null],
  ["youtube.com/watch?v=dQw4w9WgXcQ", null],
])("%s is shown from %s", (link, embedded) => {
  expect(videoEmbedUrl(link)).toBe(embedded);
});

test("the source names its provider", () => {
  expect(videoSource("https://rutube.ru/shorts/0a1b2c3d4e5f")).toEqual({
    provider: "rutube",
    id: "0a1b2c3d4e5f",
  });
});
