import { openWebPortal, webPortalUrl } from "./open-web-portal";

const works = () => jest.fn(async () => undefined);
const fails = () => jest.fn(async () => Promise.reject(new Error("none")));

test("the link handler is asked only when the in-app browser fails", async () => {
  const openLink = works();
  expect(await openWebPortal("https://a.example", { openBrowser: works(), openLink })).toEqual({
    kind: "opened",
    via: "browser",
  });
  expect(openLink).not.toHaveBeenCalled();
  expect(await openWebPortal("https://a.example", { openBrowser: fails(), openLink })).toEqual({
    kind: "opened",
    via: "link",
  });
});

test("names the address to open by hand when nothing opens it", async () => {
  expect(await openWebPortal("HTTPS://a.example//", { openBrowser: fails(), openLink: fails() })).toEqual({
    kind: "failed",
    message: "Не удалось открыть браузер. Откройте a.example вручную.",
  });
});

test.each([
  "javascript:alert(1)",
  " JavaScript:alert(1)",
  "java\nscript:alert(1)",
  "intent://x#Intent;end",
  "tel:1",
])("%j, which is no web address, opens nothing", async (url) => {
  const opener = { openBrowser: works(), openLink: works() };
  expect(await openWebPortal(url, opener)).toMatchObject({ kind: "failed" });
  expect([opener.openBrowser, opener.openLink].flatMap((way) => way.mock.calls)).toEqual([]);
});

test("the portal's address has no trailing slashes", () => {
  expect(webPortalUrl("https://a.example///")).toBe("https://a.example");
});
