import { readdirSync, readFileSync } from "node:fs";

import {
  isScreenOf,
  overlayBottomOffset,
  overlayTopOffset,
  pathnameHasSystemHeader,
} from "./overlay-placement";

test.each([
  ["/", 20, 70],
  ["/calls", 20, 70],
  ["/calls/7", 20, 10],
  ["/chat/7", 76, 10],
  ["/chat/members/7", 76, 10],
  ["/people/7", 76, 10],
  ["/people/7/photos", 20, 10],
  ["/communities/", 20, 10],
  ["/settings", 76, 10],
  ["/calls-probe", 76, 10],
  ["/call/7", 20, 182],
  ["/group-call/7", 20, 94],
  ["/wellness", 76, 10],
  ["/wellness/scan", 76, 10],
  ["/wellness/eye", 20, 10],
])("over %s a banner keeps clear of header, tab bar and a call's buttons", (pathname, top, bottom) => {
  expect(overlayTopOffset(pathname, 20)).toBe(top);
  expect(overlayBottomOffset(pathname, 10)).toBe(bottom);
});

/** One that isn't would have its way back covered during a call. */
test("every screen with a header is known as one", () => {
  const screens = readdirSync("app", { recursive: true, encoding: "utf8" }).filter((file) =>
    file.endsWith(".tsx"),
  );
  const withHeader = screens.filter((file) =>
    readFileSync(`app/${file}`, "utf8").includes("headerShown: true"),
  );
  const paths = withHeader.map((file) => `/${file.replace(/(\/index)?\.tsx$/, "").replace(/\[\w+\]/g, "7")}`);
  expect(paths).toContain("/chat/7");
  expect(paths.filter((path) => !pathnameHasSystemHeader(path))).toEqual([]);
});

test.each([
  ["/", 126],
  ["/music", 66],
  ["/music/audiobooks/a-book", 66],
  ["/music/player", 10],
  ["/chat/7", 10],
])("over %s a banner keeps clear of what plays", (pathname, bottom) => {
  expect(overlayBottomOffset(pathname, 10, 56)).toBe(bottom);
});

test.each([
  ["/chat/a b", true],
  ["/chat/a%20b", true],
  ["/chat/a%2", false],
  ["/chat/a b/more", false],
  ["/chat/members/a b", false],
  ["/chat/other", false],
  ["/call/a b", false],
  ["/", false],
])("%s is the room of that conversation: %s", (pathname, isIts) => {
  expect(isScreenOf(pathname, "chat", "a b")).toBe(isIts);
});
