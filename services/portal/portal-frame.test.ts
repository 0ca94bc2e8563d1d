/*
 * Pins down which address portalSource gives the frame and which messages acceptPortalMessage lets
 * through. The address cases go through both ways of signing in: a portal that asks the app, here
 * on another origin, and a portal that shares the page's origin and goes by a cookie.
 */
import { acceptPortalMessage, portalSource } from "./portal-frame";

const PORTAL = "https://talinkora.example";
const bootstrap = (returnTo: string) =>
  `${PORTAL}/mini-app/bootstrap?returnTo=${encodeURIComponent(returnTo)}`;

// A path must start with exactly one slash and hold no backslash, or it becomes "/", which opens
// /home. "/library/../market" passes that check and is then resolved to /market inside the folder.
test.each([
  ["/", "/mini-app/home"],
  ["/library/x?y=1&z=2#part", "/mini-app/library/x?y=1&z=2#part"],
  ["/library/../market", "/mini-app/market"],
  ["//evil.example", "/mini-app/home"],
  ["/\\evil.example", "/mini-app/home"],
  ["library", "/mini-app/home"],
  ["", "/mini-app/home"],
])("the portal that asks the app for the sign-in opens %j at %s", (path, page) => {
  expect(portalSource(PORTAL, "https://app.example", path, false, "dark")).toBe(bootstrap(page));
});

// The scheme passed in wins over a portalTheme in the link, and the link's other parameters stay.
test.each([
  ["/", "/cookie-portal/home?portalTheme=dark"],
  ["/library?portalTheme=light&y=1#part", "/cookie-portal/library?portalTheme=dark&y=1#part"],
  ["//evil.example", "/cookie-portal/home?portalTheme=dark"],
])("the portal that knows the member by a cookie opens %j at %s", (path, page) => {
  expect(portalSource(PORTAL, PORTAL, path, true, "dark")).toBe(PORTAL + page);
});

// Each of these resolves to a place outside the folder: "/mini-app/../admin" becomes "/admin",
// which lacks the "/mini-app/" prefix.
test.each(["/../admin", "/%2e%2E/admin", "/a/../../admin", "/.\t./admin", "/.."])(
  "a link to %j can't leave the pages that are made for the frame",
  (path) => {
    expect(portalSource(PORTAL, PORTAL, path, false, "light")).toBeNull();
    expect(portalSource(PORTAL, PORTAL, path, true, "light")).toBeNull();
  },
);

test("a portal on another origin than the app's page has no cookie to go by", () => {
  expect(portalSource(PORTAL, "https://app.example", "/", true, "light")).toBeNull();
});

test("only the portal in the app's own frame is listened to", () => {
  const frame = { postMessage: jest.fn() };
  expect(acceptPortalMessage({ origin: PORTAL, source: frame }, PORTAL, frame)).toBe(true);
  // The copy has the same fields but is another object, and windows are compared by identity.
  expect(acceptPortalMessage({ origin: PORTAL, source: { ...frame } }, PORTAL, frame)).toBe(false);
  expect(acceptPortalMessage({ origin: `${PORTAL}.evil.example`, source: frame }, PORTAL, frame)).toBe(false);
  // Without the check for a null frame, a null source would equal it and pass.
  expect(acceptPortalMessage({ origin: PORTAL, source: null }, PORTAL, null)).toBe(false);
});
