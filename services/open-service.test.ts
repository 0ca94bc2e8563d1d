/*
 * Checks where a press on a service leads, to a screen of the app or to the site in a browser, and
 * what the member is told when the site can't be opened. The router, the browser and the alert are
 * mocks; the choice between them is made by the real code.
 */
import { router } from "expo-router";

import { openService, openServiceHint } from "./open-service";

import { openBrowser, openLink } from "@/platform/browser";
import { showAlert } from "@/shell/alert";

jest.mock("expo-router", () => ({ router: { navigate: jest.fn() } }));
jest.mock("@/shell/alert", () => ({ showAlert: jest.fn() }));
jest.mock("@/platform/browser", () => ({ openBrowser: jest.fn(async () => undefined), openLink: jest.fn() }));

/**
 * Ends in a slash, so the expected addresses also show that joining doesn't double it.
 */
const ORIGIN = "https://talinkora.example/";

beforeEach(() => jest.clearAllMocks());

test("a service opens on its screen, and on the site when it has none", () => {
  const blog = { slug: "blog", url: "/blog" };
  openService(blog, ORIGIN);
  expect(router.navigate).toHaveBeenCalledWith("/blog");
  expect(openServiceHint(blog, ORIGIN)).toBe("Открывает раздел в приложении");

  const market = { slug: "market", url: "/market" };
  openService(market, ORIGIN);
  expect(openBrowser).toHaveBeenCalledWith("https://talinkora.example/market");
  expect(openServiceHint(market, ORIGIN)).toBe("Открывает раздел на сайте в браузере");
  // Still the one call for the blog: the market went to the browser without navigating as well.
  expect(router.navigate).toHaveBeenCalledTimes(1);
});

// A path with a single leading slash is joined to the origin, backslash and all.
// "//other.example/x" names a host of its own, so it is passed on unchanged, like an absolute
// address.
test.each([
  ["/work", "https://talinkora.example/work"],
  ["/a\\b", "https://talinkora.example/a\\b"],
  ["//other.example/x", "//other.example/x"],
  ["https://other.example/x", "https://other.example/x"],
])("the address %s opens in the browser as %s", (url, opened) => {
  openService({ slug: "work", url }, ORIGIN);
  expect(openBrowser).toHaveBeenCalledWith(opened);
});

test("a device that can't open the site says so", async () => {
  jest.mocked(openBrowser).mockRejectedValueOnce(new Error("no browser"));
  jest.mocked(openLink).mockRejectedValueOnce(new Error("no handler"));
  openService({ slug: "work", url: "/work" }, ORIGIN);
  // `openService` returns no promise to await, so a timer turn gives the rejections time to reach
  // the alert.
  await new Promise((resolve) => setTimeout(resolve));
  expect(showAlert).toHaveBeenCalledWith(
    expect.objectContaining({
      message: "Не удалось открыть браузер. Откройте talinkora.example/work вручную.",
    }),
  );
});
